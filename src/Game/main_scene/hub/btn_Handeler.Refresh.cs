namespace Tarnvik.MainPage;

public sealed partial class btn_Handeler
{
    /// <summary>Brings the page up to date after something was given, and sends it to the server.</summary>
    public void update_options_on_server_and_Read_bedoon_rangarang() => Run(Refresh());

    private IEnumerator Refresh()
    {
        // Whatever else the same click gives goes along.
        yield return Wait.Seconds(1);
        if (optionGen_in_btnHandler.Read_Option()) Hide(total_in_btnHandler.panel_check_net);
    }
}
