namespace Tarnvik.Game.Tests.Social;

/// <summary>What a player does on the friends tab, and what they see there.</summary>
internal static class FriendsTab
{
    extension(TownGame game)
    {
        public long Now => game.Do(static () => DeviceClock.Now);

        /// <summary>The messages in sight, from the top.</summary>
        public string[] Messages => game.Texts("txt_Msg");

        public string[] Texts(string label) => [.. game.Shown<Label>(label).Select(static one => one.Text)];

        public T[] Shown<T>(string name) where T : Element =>
            game.Do(() => game.World.Scenes.Everything().OfType<T>().Where(one => one.Name == name && one.ActiveInHierarchy).ToArray());

        /// <summary>And waits until the chat is there.</summary>
        public TownGame OpenFriends()
        {
            game.Press("tab_dustan", 2.5f);
            return game;
        }

        public void Write(string field, string text) => game.Do(() => game.Shown<TextField>(field)[0].Text = text);

        public void Say(string text)
        {
            game.Write("chat_Input", text);
            game.Press("btn_send", 0.2f);
        }

        /// <summary>Clicks a button where it lies.</summary>
        public void Click(string button)
        {
            game.Do(() => game.World.Routines.Start(Finger.Tap(game.Shown<Button>(button)[0].ScreenCentre)));
            game.World.Run(0.2f);
        }

        public void Search(string text)
        {
            game.Press("btn_searchGroup", 0.1f);
            game.Write("name_GRP_Input_search", text);
            game.Press("btn_search", 0.2f);
        }

        public void Join(string code)
        {
            game.Press($"group_{code}/btn_ozvit", 0.2f);
            game.Press("btn_join", 0.2f);
        }

        public void Leave()
        {
            foreach (var button in (string[])["btn_info_GRP", "btn_leave", "btn_leave_action"]) game.Press(button, 0.5f);
        }

        /// <summary>Until an open chat has looked for news.</summary>
        public void AwaitRefresh() => game.World.Run(game.Do(static () => GroupSettings.Current.RefreshSeconds) + 0.5f);

        /// <summary>The server fails there, at the second try too.</summary>
        public void Break(Endpoint endpoint) => game.Order(endpoint, new(Status: System.Net.HttpStatusCode.InternalServerError), times: 2);

        public void Answer(Endpoint endpoint, string text) => game.Order(endpoint, new(text));
    }

    /// <summary>A member of an open group in which nothing is said or asked but this.</summary>
    public static TownGame Member(string chat = "", string requests = "", Action<Store>? prepare = null)
    {
        var game = new TownGame(group: "town01", prepare: prepare);
        string Timed(string text) => text.Replace("NOW", $"{game.Now}");
        game.Answer(Endpoints.chatGroupURL2, Timed(chat));
        game.Answer(Endpoints.heartGroupURL, Timed(requests));
        return game.OpenFriends();
    }

    public static TownGame Founder()
    {
        var game = new TownGame().OpenFriends();
        game.Press("btn_CreateGroup", 0.1f);
        game.Write("name_GRP_Input", "چای و نبات");
        game.Press("btn_CreateGroup_action", 2.5f);
        return game;
    }
}
