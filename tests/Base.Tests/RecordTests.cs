using System.Numerics;
using System.Text.Json.Serialization;

namespace Hitline.Base.Tests;

public class RecordTests
{
    public enum Weather { Calm, Storm }

    public class Place
    {
        public string name = "nowhere";
        [JsonInclude] int depth = 7;
        int visits = 3;

        public string Hidden => $"{depth} {visits}";
    }

    public sealed class Pond : Place
    {
        public float width = 1.5f;
        public Weather weather { get; set; } = Weather.Storm;
        public bool open = true;
        public Color water = Color.White;
        public Vector2 centre;
        public Place? jetty;
        public List<Animal> animals = [];
        public string[] tags = ["wet"];
        [JsonIgnore] public int frame = 9;
    }

    [JsonDerivedType(typeof(Frog), "frog")]
    [JsonDerivedType(typeof(Heron), "heron")]
    public abstract class Animal;

    public sealed class Frog : Animal { public int croaks; }

    public sealed class Heron : Animal { public float legs; }

    static (Pond Pond, List<string> Problems) Read(string json)
    {
        var reader = new RecordReader("pond.json");
        return (reader.Read<Pond>(Json.Parse(json)), reader.Problems);
    }

    [Fact]
    public void Fields_are_read_by_name_and_missing_ones_keep_their_defaults()
    {
        var (pond, problems) = Read("""
            { "name": "Reed", "depth": 2, "weather": "Calm", "water": "#3366FF", "centre": [1, 2.5],
              "jetty": { "name": "Old" }, "animals": [{ "kind": "frog", "croaks": 4 }, { "kind": "heron", "legs": 2 }] }
            """);

        Assert.Empty(problems);
        Assert.Equal(("Reed", "2 3", Weather.Calm, 1.5f, true), (pond.name, pond.Hidden, pond.weather, pond.width, pond.open));
        Assert.Equal((Color.Hex("#3366FF"), new Vector2(1, 2.5f)), (pond.water, pond.centre));
        Assert.Equal(("Old", "7 3"), (pond.jetty!.name, pond.jetty.Hidden));
        Assert.Equal(4, Assert.IsType<Frog>(pond.animals[0]).croaks);
        Assert.Equal(2, Assert.IsType<Heron>(pond.animals[1]).legs);
        Assert.Equal(["wet"], pond.tags);
    }

    [Theory]
    [InlineData("""{ "nmae": "Reed" }""", """pond.json: nmae: "Reed" is ignored, as there is no such field""")]
    [InlineData("""{ "frame": 1 }""", "pond.json: frame: 1 is ignored, as there is no such field")]
    [InlineData("""{ "jetty": { "name": 5 } }""", "pond.json: jetty.name: 5 is not a text")]
    [InlineData("""{ "weather": "Fog" }""", """pond.json: weather: "Fog" is not one of Calm, Storm""")]
    [InlineData("""{ "depth": 1.5 }""", "pond.json: depth: 1.5 is not a whole number")]
    [InlineData("""{ "depth": 1e12 }""", "pond.json: depth: 1e12 is too large")]
    [InlineData("""{ "width": "2" }""", """pond.json: width: "2" is not a number""")]
    [InlineData("""{ "water": "blue" }""", """pond.json: water: "blue" is not a colour like #RRGGBB or #RRGGBBAA""")]
    [InlineData("""{ "tags": "a" }""", """pond.json: tags: "a" is not a list""")]
    [InlineData("""{ "animals": [{}, { "kind": "cat" }] }""",
        "pond.json: animals[0].kind: (missing) is not one of frog, heron",
        """pond.json: animals[1].kind: "cat" is not one of frog, heron""")]
    [InlineData("[]", "pond.json: [] is not an object")]
    public void Each_problem_names_file_field_and_value(string json, params string[] expected) =>
        Assert.Equal(expected, Read(json).Problems);

    [Fact]
    public void Values_of_the_wrong_type_are_converted_or_ignored()
    {
        var (pond, _) = Read("""
            { "width": "2.5", "name": 12, "weather": 8, "open": [], "tags": [1, null, "b"], "depth": {}, "x": 0 }
            """);

        Assert.Equal((2.5f, "12", (Weather)8, true, "7 3"), (pond.width, pond.name, pond.weather, pond.open, pond.Hidden));
        Assert.Equal(["1", "b"], pond.tags);
    }

    [Fact]
    public void A_written_record_can_be_read_back()
    {
        var json = RecordWriter.ToJson(new Pond { name = "Café \"7\"", animals = { new Heron { legs = 0.1f } } });

        Assert.StartsWith("""
            {
                "name": "Caf\u00E9 \"7\"",
                "depth": 7,
                "width": 1.5,
                "weather": 1,
            """, json);
        Assert.Equal(json, RecordWriter.ToJson(Read(json).Pond));
        Assert.Empty(Read(json).Problems);
    }
}
