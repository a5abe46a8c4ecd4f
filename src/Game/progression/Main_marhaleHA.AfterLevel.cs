namespace Tarnvik.Progression;

/// <summary>
/// After a win the page shows, one after the other: the stars on their way into the chest, the chests, the challenges that
/// have gone on, and the tournament. What is shown has been credited before, so the page may be left at any moment.
/// </summary>
public sealed partial class Main_marhaleHA
{
    /// <summary>The length of a challenge's motion.</summary>
    private const float ChallengeSeconds = 1.7f;

    /// <summary>Set by a challenge that the won level has brought forward.</summary>
    public bool ruzane_chalesh_animEjraShavad, big_chalesh_animEjraShavad;

    /// <summary>The motions of the challenges' icons.</summary>
    public Action? animIcon_chleshRuzane, animIcon_chleshBig;

    /// <summary>The tournament's counter and what lights up around it.</summary>
    public Animator? tureStar_anim;

    public SceneObject? tureStar_anim_particle, soundAfzayeshNumberMarhale;

    public StarFlyController? StarFlyController_script;
    public SandooghSetare? SandughSetare_Script;
    public SandooghMarhale? SandughMarhalehale_Script;

    /// <summary>Darkens the page behind flying stars.</summary>
    public SceneObject? blackBackgroungStarUI;

    private void BeginAfterLevel()
    {
        Run(afzayesh_level_morvo());
        NewStars.GiveToCompetitions();
    }

    private IEnumerator afzayesh_level_morvo()
    {
        yield return null;
        yield return Wait.Seconds(0.1f);
        if (!NewStars.GiveToChest())
        {
            yield return afzayesh_chaleshHA_BeforLevel();
            yield break;
        }
        SetShown(blackBackgroungStarUI, true);
        SetShown(SandughSetare_Script?.particle_addStar, true);
        StarFlyController_script?.LaunchStars(NewStars.Count);
    }

    /// <summary>All stars have arrived.</summary>
    public void after_starMotion()
    {
        SetShown(blackBackgroungStarUI, false);
        Run(afzayesh_level_morvo_after_starMotion());
    }

    private IEnumerator afzayesh_level_morvo_after_starMotion()
    {
        yield return Wait.Seconds(0.2f);
        SandughSetare_Script?.Refresh();
        SandughMarhalehale_Script?.Refresh();
        yield return afzayesh_chaleshHA_BeforLevel();
    }

    private IEnumerator afzayesh_chaleshHA_BeforLevel()
    {
        yield return Wait.Seconds(0.5f);
        if (ruzane_chalesh_animEjraShavad)
        {
            ruzane_chalesh_animEjraShavad = false;
            animIcon_chleshRuzane?.Invoke();
            yield return Wait.Seconds(ChallengeSeconds);
        }
        if (big_chalesh_animEjraShavad)
        {
            big_chalesh_animEjraShavad = false;
            animIcon_chleshBig?.Invoke();
            yield return Wait.Seconds(ChallengeSeconds);
        }
        if (NewStars.IsTournamentOn)
        {
            tureStar_anim?.Trigger("afzayesh_star");
            SetShown(tureStar_anim_particle, true);
            SetShown(soundAfzayeshNumberMarhale, true);
        }
        NewStars.End();
        SetShown(SandughSetare_Script?.particle_addStar, false);
    }

    private static void SetShown(SceneObject? thing, bool shown)
    {
        if (thing.Exists()) thing.Active = shown;
    }
}
