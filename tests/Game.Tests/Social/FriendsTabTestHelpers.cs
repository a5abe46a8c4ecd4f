namespace Tarnvik.Game.Tests.Social;

/// <summary>Methods that use the friends tab (the page for groups and their chat) as a player would, and read what it shows.</summary>
internal static class FriendsTabTestHelpers
{
    extension(TestGameWithLocalServer game)
    {
        public long Now => game.RunInWorld(static () => DeviceClock.Now);

        /// <summary>The texts of the visible chat messages, from top to bottom.</summary>
        public string[] VisibleChatMessages => game.ReadVisibleLabels("txt_Msg");

        public string[] ReadVisibleLabels(string labelName) => [.. game.FindVisibleElements<Label>(labelName).Select(static element => element.Text)];

        public T[] FindVisibleElements<T>(string name) where T : Element =>
            game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<T>().Where(element => element.Name == name && element.IsActiveInHierarchy)
                .ToArray());

        public TestGameWithLocalServer OpenFriendsTab()
        {
            game.PressButton("tab_dustan", 2.5f);
            return game;
        }

        public void EnterText(string textFieldName, string text) => game.RunInWorld(() => game.FindVisibleElements<TextField>(textFieldName)[0].Text = text);

        public void SendChatMessage(string text)
        {
            game.EnterText("chat_Input", text);
            game.PressButton("btn_send", 0.2f);
        }

        /// <summary>Clicks at the button's position on the screen. If something else covers the button, the button doesn't react.</summary>
        public void ClickButton(string buttonName)
        {
            game.RunInWorld(() => game.World.Coroutines.Start(SimulatedPointer.Tap(game.FindVisibleElements<Button>(buttonName)[0].ScreenCentre)));
            game.World.RunForSeconds(0.2f);
        }

        public void SearchGroups(string groupName)
        {
            game.PressButton("btn_searchGroup", 0.1f);
            game.EnterText("name_GRP_Input_search", groupName);
            game.PressButton("btn_search", 0.2f);
        }

        public void JoinGroup(string groupCode)
        {
            game.PressButton($"group_{groupCode}/btn_ozvit", 0.2f);
            game.PressButton("btn_join", 0.2f);
        }

        public void LeaveGroup()
        {
            foreach (var button in (string[])["btn_info_GRP", "btn_leave", "btn_leave_action"]) game.PressButton(button, 0.5f);
        }

        public void WaitForChatRefresh() => game.World.RunForSeconds(game.RunInWorld(static () => GroupSettings.Current.RefreshSeconds) + 0.5f);

        /// <summary>
        /// Makes the next request to this endpoint fail, and fail again when the game repeats it. The game repeats a failed request only once.
        /// </summary>
        public void FailNextTwoRequests(Endpoint endpoint) =>
            game.ReplaceResponse(endpoint, new(Status: System.Net.HttpStatusCode.InternalServerError), requestCount: 2);

        public void ReplaceResponseText(Endpoint endpoint, string responseText) => game.ReplaceResponse(endpoint, new(responseText));
    }

    /// <summary>Opens a group chat with only the given messages and requests for hearts. In these texts, NOW stands for the current time.</summary>
    public static TestGameWithLocalServer CreateGameAsGroupMember(
        string chatMessages = "", string heartRequests = "", Action<KeyValueStorage>? prepareStorage = null)
    {
        var game = new TestGameWithLocalServer(groupCode: "town01", prepareStorage: prepareStorage);
        string InsertCurrentTime(string text) => text.Replace("NOW", $"{game.Now}");
        game.ReplaceResponseText(Endpoints.chatGroupURL2, InsertCurrentTime(chatMessages));
        game.ReplaceResponseText(Endpoints.heartGroupURL, InsertCurrentTime(heartRequests));
        return game.OpenFriendsTab();
    }

    public static TestGameWithLocalServer CreateGameAsGroupFounder()
    {
        var game = new TestGameWithLocalServer().OpenFriendsTab();
        game.PressButton("btn_CreateGroup", 0.1f);
        game.EnterText("name_GRP_Input", "چای و نبات");
        game.PressButton("btn_CreateGroup_action", 2.5f);
        return game;
    }
}
