using Dapper;
using Microsoft.Data.Sqlite;

namespace Hitline.Server;

/// <summary>The data of all services, in one SQLite file. Dapper maps columns to properties by name.</summary>
public sealed class Database(string folder) : IDisposable
{
    readonly string connection = new SqliteConnectionStringBuilder { DataSource = Path.Combine(folder, "data.db") }.ToString();

    public string PathOf(string name) => Path.Combine(Path.GetFullPath(folder), name);

    public void Run(string sql, object? values = null)
    {
        using var open = new SqliteConnection(connection);
        open.Execute(sql, values);
    }

    public List<T> Find<T>(string sql, object? values = null)
    {
        using var open = new SqliteConnection(connection);
        return [.. open.Query<T>(sql, values)];
    }

    public void Dispose()
    {
        using var open = new SqliteConnection(connection);
        SqliteConnection.ClearPool(open);
    }
}
