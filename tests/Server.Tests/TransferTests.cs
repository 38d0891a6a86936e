using System.Diagnostics;
using Hitline.Base;

namespace Hitline.Server.Tests;

/// <summary>Whatever a server does, the game gets exactly one callback, with any error in plain words, and goes on.</summary>
public sealed class TransferTests : OnlineTest
{
    static string Ask(WebRequest request) =>
        Wait<string>(done => Web.Send(request, response => response.Text, done, done));

    [Theory]
    [InlineData(Fault.Silent, "timed out")]
    [InlineData(Fault.Dripping, "timed out")]
    [InlineData(Fault.Endless, "larger than 64 KB")]
    [InlineData(Fault.Half, "Connection error!!!")]
    [InlineData(Fault.Gone, "Connection error!!!")]
    [InlineData(Fault.Broken, "Protocol error, checking url again!!! 500")]
    [InlineData(Fault.Elsewhere, "redirect isn't followed")]
    [InlineData(Fault.Inside, "redirect isn't followed")]
    [InlineData(Fault.Circle, "redirect isn't followed")]
    public void Server_faults_are_reported_with_a_clear_message(Fault fault, string expected)
    {
        Server.Faults.Set("/ping", fault);
        var patience = TimeSpan.FromSeconds(fault is Fault.Silent or Fault.Dripping ? 0.5 : 10);
        Assert.Contains(expected, Ask(new(Server.Address + "/ping") { MaxBytes = 64 << 10, IdleTimeout = patience }));
    }

    [Fact]
    public void Invalid_addresses_and_untrusted_certificates_are_connection_errors()
    {
        Assert.Contains("Connection error!!!", Ask(new("")));
        Assert.Contains("Connection error!!!", Ask(new("http://localhost:1/")));
        Assert.Contains("Connection error!!! SecureConnectionError", Ask(new(Server.UntrustedAddress + "/ping")));
        Assert.Contains("Only http", Ask(new("file:///etc/hostname")));
    }

    [Fact]
    public void Broken_connections_are_retried_for_GET_but_not_for_POST()
    {
        Server.Faults.Set("/ping", Fault.Gone);
        Ask(new(Server.Address + "/ping"));
        Ask(new(Server.Address + "/ping?post") { Method = HttpMethod.Post, Body = [] });
        Assert.Equal(["GET", "GET", "GET", "POST"], Server.Data.Find<string>("select method from requests"));
    }

    [Fact]
    public void Slow_servers_do_not_block_frames_and_cancelled_transfers_invoke_no_callback()
    {
        Server.Faults.Set("/ping", Fault.Slow);
        var cancelled = Web.Send(new(Server.Address + "/ping?cancelled"), response => 0, _ => Assert.Fail(), _ => Assert.Fail());
        var (longest, frames) = (0.0, 0);
        var response = Wait<string>(done =>
        {
            Web.Send(new(Server.Address + "/ping"), response => response.Text, done, done);
            cancelled.Cancel();
            for (var all = Stopwatch.StartNew(); all.Elapsed.TotalSeconds < 1; frames++)
            {
                var frame = Stopwatch.StartNew();
                Frame();
                longest = Math.Max(longest, frame.Elapsed.TotalMilliseconds);
                Thread.Sleep(1);
            }
        });
        Assert.Equal("here", response);
        Assert.True(longest < 500 && frames > 100, $"{frames} frames, the longest of {longest} ms");
    }
}
