using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>A second health, in whole numbers, that only the stage's events change, and only while the song goes on. At 0 the run is lost.</summary>
public sealed class PlayerHealth2(PlayerHealthRecord record, SongScript script)
{
    public int currentHealth { get; private set; } = record.currentHealth;

    public void SetHP(int value)
    {
        if (script.View?.IsPlaying != false) Put(value);
    }

    public void Change(int by) => SetHP((int)Math.Clamp((long)currentHealth + by, 0, record.maxHealth));

    /// <summary>After a revival.</summary>
    public void RecoverFull() => Put(record.maxHealth);

    void Put(int value)
    {
        currentHealth = Math.Clamp(value, 0, record.maxHealth);
        FireHealthTriggers();
        if (currentHealth == 0 && script.Run.Rules.CanDie) script.Run.At(script.Run.Now, End); // once what took it is told
    }

    /// <summary>Several notes of one moment may each have asked for it, and a revival has come since.</summary>
    void End()
    {
        if (currentHealth == 0) script.Run.Finish(lost: true);
    }

    /// <summary>The stage shows how much is left.</summary>
    internal void FireHealthTriggers()
    {
        foreach (var range in record.listHealthChangeTrigger)
            if (range.minHealth <= currentHealth && currentHealth <= range.maxHealth) script.CallAll(range.calls);
    }
}
