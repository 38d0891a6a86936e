namespace Hitline.Engine.Tests;

public class AfterimageTests : World
{
    readonly DrawList picture = new();

    [Fact]
    public void A_hidden_group_fades_out_unless_it_is_shown_again()
    {
        var canvas = AddToScene(new("canvas"));
        canvas.Add(new Canvas());
        var panel = new Node("panel", canvas);
        panel.Add(new Fader { FadeOutSeconds = 0.1f });
        panel.Add(new Image());
        Assert.Equal([255u], Show());
        panel.Active = false;
        Assert.InRange(Assert.Single(Show()), 150u, 230u);
        panel.Active = true;
        Assert.Equal([255u], Show());
        panel.Active = false;
        Show();
        Frame(0.1);
        Assert.Empty(Show());
    }

    /// <summary>Draws a frame and returns the alpha value of each quad.</summary>
    uint[] Show()
    {
        Loop.Step(1 / 60.0);
        Loop.Draw(picture);
        Loop.EndFrame();
        var alphas = new uint[picture.QuadCount];
        for (var i = 0; i < alphas.Length; i++) alphas[i] = picture.Vertices[i * 4].Rgba >> 24;
        return alphas;
    }
}
