namespace Hitline.Rules.Config;

/// <summary>Stages of the cloud-code service; their names are part of its address.</summary>
public enum ServerStage { LIVE = 0, PREVIEW = 1 }
