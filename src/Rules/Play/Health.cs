using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>The player's health and what changes it. It can outlive a run.</summary>
public sealed class Health
{
    Run? run;

    /// <param name="max">The run starts with half of it.</param>
    public Health(float max) => (Max, Current) = (max, max * 0.5f);

    public Health() : this(GameConfig.MAX_HEALTH)
    {
    }

    public float Max { get; private set; }
    public float Current { get; private set; }

    /// <summary>A blow has taken the last of it.</summary>
    internal bool IsGone { get; private set; }

    /// <summary>What a revival gives back; all, unless set.</summary>
    public float? Revived { get; init; }

    /// <summary>Health for each note hit.</summary>
    public float IncreaseRatio { get; set; } = GameConfig.HEALTH_INCREASE_AMOUNT;
    /// <summary>Health for each length unit held, beyond the first.</summary>
    public float LongNoteRatio { get; set; } = GameConfig.HP_BONUS_BY_LONG_NOTE_RATIO;
    /// <summary>Whole part counts; at 0 or less a miss costs by the note's length.</summary>
    public float MissDamage { get; set; } = GameConfig.HEALTH_DESCREASE_AMOUNT;
    public float WrongTapDamage { get; set; } = GameConfig.HEALTH_DESCREASE_AMOUNT;

    /// <summary>What each note of the opponent costs, times the difficulty's ratio; never below the floor.</summary>
    public float EnemyDamage { get; set; }
    public float EnemyDamageRatio { get; set; } = 1;
    public int EnemyDamageFloor { get; set; }

    /// <param name="to">None after the last run that it has a part in.</param>
    internal void Attach(Run? to) => (run, IsGone) = (to, false);

    /// <summary>Damage that <see cref="Favour.NothingHurts"/> keeps off. An amount below 0 is a gift, and always welcome.</summary>
    public void Hurt(float amount, int floor = 0)
    {
        if (amount > 0 && run?.Has(Favour.NothingHurts) == true) return;
        Decrease(amount, floor);
        if (amount > 0) run?.Tell(What.Damage, Side.Player);
    }

    /// <summary>For developers: nothing takes any.</summary>
    public bool notDie { get; set; }

    /// <summary>Takes health, or gives it when the amount is below 0. A floor above 0 never lets it run out.</summary>
    public void Decrease(float amount, int floor)
    {
        if (notDie) return;
        float least = Math.Min((int)Current, floor);
        if (floor > 0 && least <= 0) least = Current;
        Change(Math.Max(least, Current - amount));
        IsGone |= Current <= 0;
    }

    public void Increase(float units) => Change(Current + IncreaseRatio * units);

    public void Refill(int percent) => Increase((int)(Max * percent / 100));

    /// <summary>Kept between 0 and the most; never fatal, and the way back from death.</summary>
    public void Set(float health)
    {
        IsGone = false;
        Change(health);
    }

    /// <summary>Gives health, also more than the most.</summary>
    public void Feed(float units) => Current += units;

    /// <summary>The player goes on after a loss.</summary>
    public void Revive(bool half)
    {
        numRevival++;
        Set((Revived ?? Max) / (half ? 2 : 1));
    }

    public int numRevival { get; private set; }

    void Change(float health)
    {
        Current = Math.Clamp(health, run?.Rules.CanDie == false ? Math.Min(1, Current) : 0, Math.Max(Max, Current));
        run?.Tell(What.Health, Side.Player);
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

    internal void NoteMissed(Note note) =>
        Hurt(MissDamage > 0 ? (int)MissDamage : note.IsLong ? Note.Units(note.Size) : 1);

    internal void HoldEnded(Note note)
    {
        // Slower notes are shorter on the lanes, but held for as long
        var shrunk = Math.Min(1, BoostSpeedState.GetSpeedFactor(run?.Rules.Boosts ?? BoostType.None));
        var units = Note.Units(note.HeldLength / shrunk) - 1;
        if (units > 0) Decrease(-(int)(units * LongNoteRatio), EnemyDamageFloor);
    }
}
