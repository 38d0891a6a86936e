using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>The player's health, and what each gain and loss amounts to. Several runs can share one instance.</summary>
public sealed class Health
{
    Run? run;

    /// <param name="max">Maximum health; the run starts with half of it.</param>
    public Health(float max) => (Max, Current) = (max, max * 0.5f);

    public Health() : this(GameConfig.MAX_HEALTH)
    {
    }

    public float Max { get; private set; }
    public float Current { get; private set; }

    /// <summary>True once damage has taken the last health, until health is set again.</summary>
    internal bool IsDepleted { get; private set; }

    /// <summary>Health after a revival; null for the maximum.</summary>
    public float? HealthAfterRevival { get; init; }

    /// <summary>Health gained for each note hit.</summary>
    public float IncreaseRatio { get; set; } = GameConfig.HEALTH_INCREASE_AMOUNT;
    /// <summary>Health gained for each length unit of a held note beyond the first; see <see cref="Note.LengthUnits"/>.</summary>
    public float LongNoteRatio { get; set; } = GameConfig.HP_BONUS_BY_LONG_NOTE_RATIO;
    /// <summary>Health lost for a missed note, rounded down; at 0 or less, the note's length decides instead.</summary>
    public float MissDamage { get; set; } = GameConfig.HEALTH_DESCREASE_AMOUNT;
    public float WrongTapDamage { get; set; } = GameConfig.HEALTH_DESCREASE_AMOUNT;

    /// <summary>Health lost for each note that the opponent hits, a factor on this loss, and the health always left.</summary>
    public float EnemyDamage { get; set; }
    public float EnemyDamageRatio { get; set; } = 1;
    public int EnemyDamageFloor { get; set; }

    /// <param name="to">The run that health now belongs to; null after the last one.</param>
    internal void Attach(Run? to)
    {
        run = to;
        IsDepleted = false;
    }

    /// <summary>Takes health, unless <see cref="Buff.NoDamage"/> is active. Negative amounts always give health.</summary>
    public void TakeDamage(float amount, int floor = 0)
    {
        if (amount > 0 && run?.Has(Buff.NoDamage) == true) return;
        Decrease(amount, floor);
        if (amount > 0) run?.Raise(RunEventType.Damage, Side.Player);
    }

    /// <summary>Whether health can't be lost; a switch for developers.</summary>
    public bool notDie { get; set; }

    /// <summary>Takes health, or gives it if the amount is negative. With a floor above 0 health never runs out.</summary>
    public void Decrease(float amount, int floor)
    {
        if (notDie) return;
        float min = Math.Min((int)Current, floor);
        if (floor > 0 && min <= 0) min = Current;
        Change(Math.Max(min, Current - amount));
        IsDepleted |= Current <= 0;
    }

    public void Increase(float units) => Change(Current + IncreaseRatio * units);

    public void Refill(int percent) => Increase((int)(Max * percent / 100));

    /// <summary>Sets health within its limits. This is never fatal, even at 0, and brings a dead player back to life.</summary>
    public void Set(float health)
    {
        IsDepleted = false;
        Change(health);
    }

    /// <summary>Adds health, even beyond the maximum.</summary>
    public void Overheal(float units) => Current += units;

    /// <summary>Restores all health after a loss, or half of it.</summary>
    public void Revive(bool half)
    {
        numRevival++;
        Set((HealthAfterRevival ?? Max) / (half ? 2 : 1));
    }

    public int numRevival { get; private set; }

    void Change(float health)
    {
        var min = run?.Rules.CanDie == false ? Math.Min(1, Current) : 0;
        Current = Math.Clamp(health, min, Math.Max(Max, Current));
        run?.Raise(RunEventType.Health, Side.Player);
    }

    public void SetMax(float max)
    {
        Max = Math.Max(0, max);
        Current = Math.Min(Current, Max);
    }

    internal void NoteHit(Side side)
    {
        if (side == Side.Player) Increase(1);
        else if (EnemyDamage > 0) Decrease(EnemyDamage * EnemyDamageRatio, EnemyDamageFloor);
    }

    internal void NoteMissed(Note note)
    {
        var units = note.IsLong ? Note.LengthUnits(note.Size) : 1;
        TakeDamage(MissDamage > 0 ? (int)MissDamage : units);
    }

    internal void HoldEnded(Note note)
    {
        // Slower notes are shorter on the lanes, but are held for just as long
        var shrunk = Math.Min(1, BoostSpeedState.GetSpeedFactor(run?.Rules.Boosts ?? BoostType.None));
        var units = Note.LengthUnits(note.HeldLength / shrunk) - 1;
        if (units > 0) Decrease(-(int)(units * LongNoteRatio), EnemyDamageFloor);
    }
}
