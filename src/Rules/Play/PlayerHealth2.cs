using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>A second health in whole numbers. Only stage events change it, while the song plays. At 0 the run is lost.</summary>
public sealed class PlayerHealth2(PlayerHealthRecord record, SongScript script)
{
    public int currentHealth { get; private set; } = record.currentHealth;

    public void SetHP(int value)
    {
        if (script.View?.IsPlaying != false) ApplyHealth(value);
    }

    public void Change(int by) => SetHP((int)Math.Clamp((long)currentHealth + by, 0, record.maxHealth));

    /// <summary>Restores full health after a revival.</summary>
    public void RecoverFull() => ApplyHealth(record.maxHealth);

    void ApplyHealth(int value)
    {
        currentHealth = Math.Clamp(value, 0, record.maxHealth);
        FireHealthTriggers();
        // Not before its cause is reported
        if (currentHealth == 0 && script.Run.Rules.CanDie) script.Run.Schedule(script.Run.Now, End);
    }

    /// <summary>Ends the run if health is still 0. A revival may have restored it since the end was scheduled.</summary>
    void End()
    {
        if (currentHealth == 0) script.Run.Finish(lost: true);
    }

    /// <summary>Makes the calls that the stage has for the current health, such as those that show it.</summary>
    internal void FireHealthTriggers()
    {
        foreach (var range in record.listHealthChangeTrigger)
            if (range.minHealth <= currentHealth && currentHealth <= range.maxHealth) script.CallAll(range.calls);
    }
}
