namespace Tarnvik.Game.Tests.Social;

/// <summary>What a player does on the friends tab, and what they see there.</summary>
internal static class FriendsTabActions
{
    extension(TestGameWithTown game)
    {
        public long Now => game.Do(static () => DeviceClock.Now);

        /// <summary>The messages in sight, from the top.</summary>
        public string[] VisibleMessages => game.VisibleTexts("txt_Msg");

        public string[] VisibleTexts(string label) => [.. game.FindVisible<Label>(label).Select(static one => one.Text)];

        public T[] FindVisible<T>(string name) where T : Element =>
            game.Do(() => game.World.Scenes.AllObjects().OfType<T>().Where(one => one.Name == name && one.ActiveInHierarchy).ToArray());

        /// <summary>And waits until the chat is there.</summary>
        public TestGameWithTown OpenFriendsTab()
        {
            game.PressButton("tab_dustan", 2.5f);
            return game;
        }

        public void EnterText(string field, string text) => game.Do(() => game.FindVisible<TextField>(field)[0].Text = text);

        public void SendMessage(string text)
        {
            game.EnterText("chat_Input", text);
            game.PressButton("btn_send", 0.2f);
        }

        /// <summary>Clicks a button where it lies.</summary>
        public void ClickButton(string button)
        {
            game.Do(() => game.World.Coroutines.Start(SimulatedPointer.Tap(game.FindVisible<Button>(button)[0].ScreenCentre)));
            game.World.Run(0.2f);
        }

        public void SearchGroups(string text)
        {
            game.PressButton("btn_searchGroup", 0.1f);
            game.EnterText("name_GRP_Input_search", text);
            game.PressButton("btn_search", 0.2f);
        }

        public void JoinGroup(string code)
        {
            game.PressButton($"group_{code}/btn_ozvit", 0.2f);
            game.PressButton("btn_join", 0.2f);
        }

        public void LeaveGroup()
        {
            foreach (var button in (string[])["btn_info_GRP", "btn_leave", "btn_leave_action"]) game.PressButton(button, 0.5f);
        }

        /// <summary>Until an open chat has looked for news.</summary>
        public void AwaitRefresh() => game.World.Run(game.Do(static () => GroupSettings.Current.RefreshSeconds) + 0.5f);

        /// <summary>The server fails there, at the second try too.</summary>
        public void FailRequests(Endpoint endpoint) => game.ReplaceReply(endpoint, new(Status: System.Net.HttpStatusCode.InternalServerError), times: 2);

        public void ReplaceAnswer(Endpoint endpoint, string text) => game.ReplaceReply(endpoint, new(text));
    }

    /// <summary>A member of an open group in which nothing is said or asked but this.</summary>
    public static TestGameWithTown CreateGroupMember(string chat = "", string requests = "", Action<Store>? prepare = null)
    {
        var game = new TestGameWithTown(group: "town01", prepare: prepare);
        string Timed(string text) => text.Replace("NOW", $"{game.Now}");
        game.ReplaceAnswer(Endpoints.chatGroupURL2, Timed(chat));
        game.ReplaceAnswer(Endpoints.heartGroupURL, Timed(requests));
        return game.OpenFriendsTab();
    }

    public static TestGameWithTown CreateGroupFounder()
    {
        var game = new TestGameWithTown().OpenFriendsTab();
        game.PressButton("btn_CreateGroup", 0.1f);
        game.EnterText("name_GRP_Input", "چای و نبات");
        game.PressButton("btn_CreateGroup_action", 2.5f);
        return game;
    }
}
