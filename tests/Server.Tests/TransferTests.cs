using System.Diagnostics;
using Hitline.Base;

namespace Hitline.Server.Tests;

/// <summary>Whatever a server does, the game gets exactly one answer, in plain words, and goes on.</summary>
public sealed class TransferTests : OnlineTest
{
    static string Ask(WebRequest request) =>
        Wait<string>(done => Web.Send(request, answer => answer.Text, done, done));

    [Theory]
    [InlineData(Fault.Silent, "keeps silent")]
    [InlineData(Fault.Dripping, "keeps silent")]
    [InlineData(Fault.Endless, "more than 64 KB")]
    [InlineData(Fault.Half, "Connection error!!!")]
    [InlineData(Fault.Gone, "Connection error!!!")]
    [InlineData(Fault.Broken, "Protocol error, checking url again!!! 500")]
    [InlineData(Fault.Elsewhere, "leads elsewhere")]
    [InlineData(Fault.Inside, "leads elsewhere")]
    [InlineData(Fault.Circle, "leads elsewhere")]
    public void A_fault_of_the_server_is_told_in_words(Fault fault, string expected)
    {
        Server.Faults.Set("/ping", fault);
        Assert.Contains(expected, Ask(new(Server.Address + "/ping") { MostBytes = 64 << 10, Patience = TimeSpan.FromSeconds(fault is Fault.Silent or Fault.Dripping ? 0.5 : 10) }));
    }

    [Fact]
    public void Addresses_that_are_none_and_certificates_of_nobody_are_connection_errors()
    {
        Assert.Contains("Connection error!!!", Ask(new("")));
        Assert.Contains("Connection error!!!", Ask(new("http://localhost:1/")));
        Assert.Contains("Connection error!!! SecureConnectionError", Ask(new(Server.UntrustedAddress + "/ping")));
        Assert.Contains("Only http", Ask(new("file:///etc/hostname")));
    }

    [Fact]
    public void A_broken_connection_is_tried_again_where_asking_twice_does_no_harm()
    {
        Server.Faults.Set("/ping", Fault.Gone);
        Ask(new(Server.Address + "/ping"));
        Ask(new(Server.Address + "/ping?post") { Method = HttpMethod.Post, Body = [] });
        Assert.Equal(["GET", "GET", "GET", "POST"], Server.Data.Find<string>("select method from requests"));
    }

    [Fact]
    public void No_frame_waits_for_a_slow_server_and_a_cancelled_transfer_tells_nobody()
    {
        Server.Faults.Set("/ping", Fault.Slow);
        var cancelled = Web.Send(new(Server.Address + "/ping?cancelled"), answer => 0, _ => Assert.Fail(), _ => Assert.Fail());
        var (longest, frames) = (0.0, 0);
        var answer = Wait<string>(done =>
        {
            Web.Send(new(Server.Address + "/ping"), answer => answer.Text, done, done);
            cancelled.Cancel();
            for (var all = Stopwatch.StartNew(); all.Elapsed.TotalSeconds < 1; frames++)
            {
                var frame = Stopwatch.StartNew();
                Frame();
                longest = Math.Max(longest, frame.Elapsed.TotalMilliseconds);
                Thread.Sleep(1);
            }
        });
        Assert.Equal("here", answer);
        Assert.True(longest < 500 && frames > 100, $"{frames} frames, the longest of {longest} ms");
    }
}
