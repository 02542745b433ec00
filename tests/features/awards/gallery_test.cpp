/*
 * Plays through the awards screens of a running game with simulated servers and checks what a
 * player sees: texts, buttons, toasts, reported events and screenshots. A typical test describes
 * the game in `setup`, starts it, grants awards directly through the awards manager, and then
 * opens the gallery, either as a pane of the me tab or as a window from the menu. Commands passed
 * to Do() change the network or the servers while the game runs. Events and requests accumulate
 * until they are read, so tests empty them before the step that they examine.
 */
#include "base/programs.h"
#include "content/network/server_addresses.h"
#include "core/services/project_context.h"
#include "engine/draw/image.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "engine/web/in_process_transport.h"
#include "features/awards/calendar.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/awards/screens/awards_gallery.h"
#include "features/awards/screens/awards_screen.h"
#include "servers/frame/built_in_servers.h"
#include "tests/features/awards/collector.h"
#include "tests/support/players.h"
#include "tests/support/scenario.h"
#include "ui/controls/picture_holder.h"
#include "ui/texts/hijri_date.h"
#include "ui/windows/windows_manager.h"

namespace awards {
namespace {

using base::DateTime;
using test::Awards;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class Gallery : public test::ScenarioTest {
 protected:
  // Starts the game without the daily challenge, which would add cups to the gallery.
  void StartInMenu() {
    setup.features = {{"awards", "me"}};
    Start();
    ToMenu();
  }
  // Without the tab, the menu has an "awards" button that opens the gallery as a window. The
  // overlay stays in `setup`, so later starts in the same test lack the tab too.
  void StartInMenuWithoutMeTab() {
    setup.overlay = R"({"features": {"Me": false}})";
    StartInMenu();
  }
  void OpenAwardsPane() {
    Tap("tab_me");
    Tap("me_awards");
  }
  // Leaves 12 complete cups, which are 11 of 2025 and January 2026, and five medals with the
  // numbers 0 to 4. February 2026 has 0 of 28 days and March 9 of 31. Many tests expect exactly
  // these numbers, so a change here affects their counts and texts.
  void GrantCupsAndMedals() {
    for (int month = 1; month <= 12; ++month) {
      // SetCupProgress() limits the days to the length of the month, so 31 completes any month,
      // while July keeps 27 of 31 days and stays unfinished.
      const bool isComplete = month != 7;
      test::SetCupProgress(2025, month, isComplete ? 31 : 27);
    }
    test::SetCupProgress(2026, 1, 31);
    test::SetCupProgress(2026, 2, 0);
    test::SetCupProgress(2026, 3, 9);
    test::GrantMedal(0, DateTime(2025, 11, 18));
    for (int number = 1; number < 5; ++number) test::GrantMedal(number, DateTime(2026, 2, number));
  }
  // Do("requests") also forgets what it returns, so a count covers only the time since the
  // previous call. Only the end of the address is compared, which makes the count independent of
  // the server's root.
  int CountCatalogueRequests() {
    const core::Json response = Do("requests");
    const auto isCatalogueRequest = [](const core::Json& request) {
      return request.Get("url").AsText()->ends_with("/awards/api/v1/awards");
    };
    return static_cast<int>(std::ranges::count_if(response.Get("requests").Items(), isCatalogueRequest));
  }
  // Returns the action of the first "g_awards_action" event since the last call.
  std::string TakeFirstAction() { return Reported("g_awards_action", "action").at(0); }
  // Makes the simulated servers take `seconds` to respond.
  void SlowDownResponses(double seconds) {
    // The settings are copied into the lambda below because the transport calls it long after this
    // method has returned.
    const servers::Servers::Settings settings{
        content::BuiltInRoot, Folder() / "../servers", base::ProgramFolder() / "served",
        core::ProjectContext::Get<servers::BuiltInServers>().ServiceSettings()};
    const auto respondSlowly = [this, settings, seconds](engine::SentRequest request) {
      // Serve() gets the address without the server's root. Cutting by length requires that every
      // request begins with that root.
      request.address = request.address.substr(settings.root.size());
      const servers::Response response = servers::Servers(settings).Serve(request, Now());
      // The response is computed immediately, and only `duration` makes it arrive late in the
      // game.
      return engine::ServerResponse{.status = response.status,
                                    .headers = response.headers,
                                    .body = response.body,
                                    .file = response.file,
                                    .duration = seconds};
    };
    // The engine must already exist, so this is called after Launch(), but before ToMenu() if the
    // first requests in the menu should be slow.
    Engine().GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(Engine(), respondSlowly));
  }
  // Returns true only if the picture is provided during the call and still exists afterwards. The
  // weak pointer does not keep the picture alive, so the check itself cannot cause a positive
  // result later.
  static bool IsThumbnailInMemory(std::uint32_t awardId) {
    std::weak_ptr<engine::Picture> picture;
    // The callback writes to a local variable. `request` is declared after that variable and is
    // therefore destroyed before it.
    const auto request = Awards().ProvideSprite(awardId, AwardResourceType::Thumbnail,
                                                [&](auto loadedPicture) { picture = loadedPicture; });
    return !picture.expired();
  }
  static int CountCupThumbnailsInMemory(int year) {
    int count = 0;
    for (int month = 1; month <= 12; ++month)
      if (IsThumbnailInMemory(servers::CupId(year, month))) ++count;
    return count;
  }
};

// Records the requested months instead of opening a calendar, so that a test can check which month
// a cup asked for.
struct FakeCalendar final : ICalendar {
  void OpenCalendarFromAwards(DateTime month) override { months.push_back(month); }
  std::vector<DateTime> months;
};

TEST_F(Gallery, ShowsCupsAndMedalsAndMarksEachTabAsSeen) {
  constexpr int NewCups = 1, NewMedals = 5;
  StartInMenu();
  GrantCupsAndMedals();
  // The cup was stored with 0 of 28 days before, so completing it now makes it new. The cups that
  // were complete when they were added do not count, which leaves 1 new cup and 5 medals.
  test::SetCupProgress(2026, 2, 28);
  EXPECT_EQ(Awards().GetTotalUnwatched(), NewCups + NewMedals);
  TakeEvents();
  OpenAwardsPane();
  EXPECT_THAT(TakeEvents("g_awards_open"), SizeIs(1));
  EXPECT_THAT(Texts("award_202603"), ElementsAre("March", "9 of 31"));
  EXPECT_THAT(Texts("award_202602"), ElementsAre("February", "Completed"));
  // The newest cup comes first, so March is to the left of January.
  EXPECT_LT(PlaceOf("award_202603").x, PlaceOf("award_202601").x);
  EXPECT_FALSE(Sees("hedgehog_hill")) << "they would cover the list";
  EXPECT_THAT(Texts("awards_tab_challenges"), ElementsAre("Challenges"));
  EXPECT_THAT(Texts("awards_tab_events"), Contains("5"));

  const std::string dragTooShortToChangeTheTab = "drag award_202602 -3 0 0.3";
  Do(dragTooShortToChangeTheTab);
  Wait(0.6);
  // The drag of 3 left the cups open, and seeing them removed one of the six new awards. The
  // medals remain new until their own tab is shown.
  EXPECT_EQ(Awards().GetTotalUnwatched(), NewMedals);
  const std::string dragToNextTab = "drag award_202602 -80 0 0.2";
  Do(dragToNextTab);
  Wait(0.6);
  // This is medal number 4, granted for February 4. GetMedalId() turns 4 into 4 / 6 + 1 = 1 and 4
  // % 6 + 1 = 5.
  EXPECT_THAT(Texts("award_700000105"), ElementsAre("Seasonal event", "02/04/2026"));
  EXPECT_THAT(Texts("awards_tab_events"), ElementsAre("Events"));

  Back();
  Tap("me_awards");
  EXPECT_TRUE(Sees("award_700000105")) << "it opens on the tab that it was left on";
  // Counting again after a restart checks that the seen marks were stored, not just kept in
  // memory.
  KillAndStart();
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0);
}

TEST_F(Gallery, WithoutAMeTabAMenuButtonShowsTheNumberOfNewAwards) {
  StartInMenuWithoutMeTab();
  // The medal is granted while the menu is already open, so the number on the button has to update
  // without reopening the menu.
  test::GrantMedal(0, Now());
  EXPECT_THAT(Texts("awards"), Contains("1"));
  Tap("awards");
  Tap("awards_tab_events");
  EXPECT_TRUE(Sees("award_700000101"));
  Tap("done");
  EXPECT_THAT(Texts("awards"), testing::Not(Contains("1")));
}

TEST_F(Gallery, TheAwardsWindowIsClosedByItsButtonOrTheBackKey) {
  StartInMenuWithoutMeTab();
  // Both ways must report the same "back" action and lead to the same screen, so one loop checks
  // them.
  const std::function<void()> waysToCloseIt[]{[this] { Tap("done"); }, [this] { Back(); }};
  for (const auto& closeWindow : waysToCloseIt) {
    Tap("awards");
    EXPECT_EQ(Screen(), "awards_screen");
    // Removes the events of opening the window, so that the first action read below belongs to
    // closing it.
    TakeEvents();
    closeWindow();
    EXPECT_EQ(TakeFirstAction(), "back");
    EXPECT_EQ(Screen(), "start");
  }
}

TEST_F(Gallery, TheAwardsWindowShowsAToastWhileOffline) {
  StartInMenuWithoutMeTab();
  test::GrantMedal(0, Now());
  Do("network off");
  Tap("awards");
  Tap("awards_tab_events");
  WaitFor("Connect to the internet to see your awards.");
  SaveScreenshot("awards-window-toast");
  Tap("toast/close");
  EXPECT_FALSE(Sees("Connect to the internet to see your awards."));
}

TEST_F(Gallery, TheAwardsWindowCanShowOnlyMedalsAndABackButton) {
  StartInMenuWithoutMeTab();
  test::GrantMedal(0, Now());
  // The options must be set before the window opens. With medals as the only kind, no tabs are
  // shown, and `IsBackButtonType` replaces the "done" button with "back".
  Awards().SetOptions(ActiveOptions::Events);
  const AwardsScreenData withBackButton{.IsBackButtonType = true};
  core::ProjectContext::Get<ui::WindowsManager>().Open<AwardsScreenVc>(withBackButton);
  Wait(0.6);
  EXPECT_FALSE(Sees("awards_tab_events"));
  EXPECT_FALSE(Sees("done"));
  EXPECT_TRUE(Sees("award_700000101"));
  EXPECT_TRUE(Sees("hedgehog_hill")) << "a single award leaves space below it";
  SaveScreenshot("awards-one-tab");
  Tap("back");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(Gallery, UnfinishedCupsArePale) {
  StartInMenu();
  test::SetCupProgress(2025, 12, 31);
  test::SetCupProgress(2026, 1, 1);
  test::SetCupProgress(2026, 2, 0);
  test::SetCupProgress(2026, 3, 9);  // the current month
  OpenAwardsPane();
  const engine::Node* window = core::ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView();
  struct Expectation {
    const char* name;
    bool isPale;
    bool isLit;
  };
  // A complete cup is lit and not pale. An unfinished cup is pale, and it is lit only if it
  // belongs to the current month, as March with 9 of 31 days shows.
  constexpr Expectation Cups[] = {{"award_202512", false, true},
                                  {"award_202601", true, false},
                                  {"award_202602", true, false},
                                  {"award_202603", true, true}};
  for (const Expectation& expected : Cups) {
    SCOPED_TRACE(expected.name);
    const engine::Node* cup = window->FindDeep(expected.name);
    const auto material = cup->FindDeep("picture")->Get<engine::Image>()->GetMaterial();
    // A picture without a material of its own counts as not pale, hence the check for null before
    // the shader is read.
    EXPECT_EQ(material && material->GetShader() == engine::Material::Shader::Grey, expected.isPale);
    EXPECT_EQ(cup->FindDeep("spotlight")->IsActive(), expected.isLit);
  }
}

TEST_F(Gallery, TappingACupOpensItsMonthInTheCalendar) {
  FakeCalendar calendar;
  StartInMenu();
  GrantCupsAndMedals();
  OpenAwardsPane();
  TakeEvents();
  // No ICalendar is bound yet, so the tap must neither leave the tab nor report an action.
  Tap("award_202601");
  EXPECT_EQ(Screen(), "me") << "there is no calendar yet";
  EXPECT_THAT(TakeEvents("g_awards_action"), IsEmpty());

  // The services refer to this local object from now on, which is why the game has to quit before
  // the test returns.
  core::ProjectContext::Current()->Services().BindExisting<ICalendar>(calendar);
  Tap("award_202503");
  // A cup passes the first day of its month.
  EXPECT_THAT(calendar.months, ElementsAre(DateTime(2025, 3, 1)));
  EXPECT_EQ(TakeFirstAction(), "dc_calendar");
  EXPECT_THAT(Stack(), testing::Not(Contains("me")));
  Quit();  // before the calendar is destroyed
}

TEST_F(Gallery, ShowsOneToastPerVisitWhileOffline) {
  StartInMenu();
  GrantCupsAndMedals();
  Do("network off");
  TakeEvents();
  OpenAwardsPane();
  EXPECT_TRUE(Sees("No connection"));
  EXPECT_TRUE(Sees("award_202603/placeholder/no_wifi"));
  SaveScreenshot("awards-offline");
  // Long enough for the toast to disappear by itself. Changing the tab afterwards must not show
  // another, so exactly one toast event is expected for the whole visit.
  Wait(5.5);
  EXPECT_FALSE(Sees("No connection"));
  Tap("awards_tab_events");
  EXPECT_THAT(Reported("awards_toast_show", "type"), ElementsAre("offline"));
}

TEST_F(Gallery, ShowsAToastIfItsPicturesAreDamaged) {
  StartInMenu();
  GrantCupsAndMedals();
  // Set before the pane opens, because opening it starts loading the pictures. The damaged files
  // lead to a different message than a missing connection.
  Do("fail cdn garbage");
  OpenAwardsPane();
  WaitFor("Couldn’t load your awards");
  Tap("toast/close");
  EXPECT_FALSE(Sees("Couldn’t load your awards"));
}

TEST_F(Gallery, ShowsMedalsAfterTheirPicturesAreLoaded) {
  // The gallery reopens on the tab that was used last. Visiting the medals offline selects their
  // tab while their pictures stay unloaded, so the next visit has to load them.
  const auto selectMedalsTabWithoutLoadingPictures = [this] {
    Do("network off");
    OpenAwardsPane();
    Tap("awards_tab_events");
    Back();
    Do("network on");
  };
  StartInMenu();
  GrantCupsAndMedals();
  selectMedalsTabWithoutLoadingPictures();
  Do("fail cdn slow");
  Tap("me_awards");
  SaveScreenshot("awards-loading");
  // A medal shows no texts at all until its picture has arrived.
  EXPECT_THAT(Texts("award_700000105"), IsEmpty());
  Wait(5);
  EXPECT_THAT(Texts("award_700000105"), Contains("Seasonal event"));
}

TEST_F(Gallery, TheRetryButtonLoadsTheCatalogueWithoutRepeatedRequests) {
  setup.options = "--offline";
  StartInMenu();
  test::GrantMedal(0, Now());
  int shownCupErrors = 0;
  // Counts how often the gallery reports that cups could not be shown. Failures on the medals tab
  // must leave the counter at 0.
  const auto errorSubscription = Awards().OnShowChallengesAwardsRetry.Subscribe([&] { ++shownCupErrors; });
  OpenAwardsPane();
  Tap("awards_tab_events");
  EXPECT_THAT(Texts("events"), Contains("No connection"));
  SaveScreenshot("awards-retry");
  EXPECT_EQ(shownCupErrors, 0);
  Do("network on");
  // The short wait of 0.02 seconds catches the spinner before the response replaces it.
  Tap("events/notices/unavailable/failure/below/retry", 0.02);
  EXPECT_TRUE(Sees("spinner"));
  Wait(1);
  EXPECT_THAT(Texts("award_700000101"), Contains("Seasonal event"));

  Tap("awards_tab_challenges");
  Back();
  Do("requests");  // forgets the previous requests
  shownCupErrors = 0;
  // Only a medal was granted, so the cups tab has nothing to show and loads the catalogue again.
  // Opening the tab and tapping retry send one request each and report one error each, hence two
  // errors in total.
  Tap("me_awards", 3);
  EXPECT_EQ(CountCatalogueRequests(), 1);
  Tap("retry", 3);
  EXPECT_EQ(CountCatalogueRequests(), 1);
  EXPECT_EQ(shownCupErrors, 2);
  // A cup that arrives while the error is shown must replace it without another tap on retry.
  test::SetCupProgress(2026, 3, 1);
  Wait(0.5);
  EXPECT_THAT(Texts("award_202603"), Contains("1 of 31"));
}

TEST_F(Gallery, ARequestWithoutAResponseEndsTheLoadingAnimation) {
  setup.features = {{"awards", "me"}};
  // Launch() is used instead of StartInMenu(), because the servers must stop answering before the
  // menu sends its requests.
  Launch();
  Do("fail awards hang");
  ToMenu();
  test::SetCupProgress(2026, 3, 9);
  OpenAwardsPane();
  EXPECT_TRUE(Sees("spinner"));
  // The game has to give up by itself within 30 seconds. The next test sets the opposite limit: a
  // response that takes 20 seconds must still be accepted.
  WaitFor("retry", 30);
  Do("fail awards none");
  Tap("retry", 1);
  EXPECT_THAT(Texts("award_202603"), Contains("9 of 31"));
}

TEST_F(Gallery, TheCatalogueLoadsOnASlowConnection) {
  constexpr double SecondsPerResponse = 20;
  setup.features = {{"awards", "me"}};
  Launch();
  SlowDownResponses(SecondsPerResponse);
  ToMenu();
  const auto isCatalogueDownloaded = [] { return Awards().IsCatalogDownloaded(); };
  // The limit of 25 seconds leaves time for one response of 20 seconds. If the catalogue had to
  // wait for another response first, it would need 40.
  WaitUntil("the catalogue is downloaded", isCatalogueDownloaded, SecondsPerResponse + 5);
}

TEST_F(Gallery, ReleasesItsPicturesWhenItIsClosed) {
  StartInMenu();
  for (int month = 1; month <= 12; ++month) test::SetCupProgress(2025, month, 31);
  OpenAwardsPane();
  // Proves that pictures were loaded at all, since the check for 0 below would otherwise pass
  // without testing anything.
  EXPECT_GE(CountCupThumbnailsInMemory(2025), 9);
  Back();
  WaitUntil("the pictures are released", [] { return CountCupThumbnailsInMemory(2025) == 0; });
}

TEST_F(Gallery, OnlyCreatesTheRowsNearTheVisibleArea) {
  StartInMenu();
  for (int year = 2016; year <= 2025; ++year)
    for (int month = 1; month <= 12; ++month) test::SetCupProgress(year, month, 31);
  OpenAwardsPane();
  const engine::Node* window = core::ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView();
  auto& page = *window->FindDeep("challenges");
  auto& list = *page.GetInChildren<ui::RecyclingList>();
  const auto lastRow = list.Count() - 1;
  // The newest year comes first, so the last row shows the oldest of the 120 cups, January 2016.
  list.JumpTo(lastRow);
  Wait(0.5);
  EXPECT_THAT(Texts("award_201601"), Contains("January"));
  const std::size_t createdCups = page.GetAllInChildren<ui::PictureHolder>().size();
  // The list reuses its rows, so after the jump only a small part of the 120 cups may exist as
  // controls.
  EXPECT_LE(createdCups, 18u);
}

TEST_F(Gallery, TheTabletPanelIsSmallerWhileItsTabIsEmpty) {
  constexpr double PartOfTheAnimation = 0.1;
  const test::Player tablet{.name = "tablet", .screen = test::Tablet};
  setup.player = &tablet;
  StartInMenu();
  GrantCupsAndMedals();
  // Removes the medals from the stored data but keeps the cups, so only one of the two tabs is
  // empty.
  Awards().DataManager().Data.EventModels.clear();
  OpenAwardsPane();
  const engine::Node* window = core::ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView();
  const auto& panel = *window->FindDeep("island");  // a shelf may cover its centre
  const auto getPanelHeight = [&panel] { return panel.Size().y; };
  const float fullHeight = getPanelHeight();
  // Both taps leave just 0.1 seconds, so each change of height is interrupted by the next. The
  // heights checked below must not depend on where an animation stopped.
  Tap("awards_tab_events", PartOfTheAnimation);
  Tap("awards_tab_challenges", PartOfTheAnimation);
  Tap("awards_tab_events");
  EXPECT_TRUE(Sees("No awards yet"));
  EXPECT_FALSE(Sees("award_202603"));
  EXPECT_LT(getPanelHeight(), fullHeight - 200) << "even after earlier animations were interrupted";
  SaveScreenshot("awards-tablet-empty");
  Tap("awards_tab_challenges");
  EXPECT_FLOAT_EQ(getPanelHeight(), fullHeight);
}

TEST_F(Gallery, RowsOnTabletsContainMoreCupsInLandscape) {
  const test::Player tablet{.name = "tablet", .screen = test::Tablet};
  setup.player = &tablet;
  StartInMenu();
  GrantCupsAndMedals();
  OpenAwardsPane();
  const auto areInSameRow = [this](const char* cup, const char* otherCup) {
    return std::abs(PlaceOf(cup).y - PlaceOf(otherCup).y) < 1;
  };
  // Cups run from December backwards, so September is the fourth. With three cups in a row it
  // begins the next row, and with four it stands beside October.
  EXPECT_FALSE(areInSameRow("award_202509", "award_202510"));
  Do("rotate");
  Wait(0.5);
  EXPECT_TRUE(areInSameRow("award_202509", "award_202510"));
}

TEST_F(Gallery, CountsTheCompleteAwardsOfAType) {
  StartInMenu();
  GrantCupsAndMedals();
  // July 2025 and the cups of February and March 2026 are unfinished and do not count.
  constexpr int CompleteCups = 12, Medals = 5;
  EXPECT_EQ(AwardsGallery::Instance()->GetAwardsCountByType(AwardBackendType::dc), CompleteCups);
  EXPECT_EQ(AwardsGallery::Instance()->GetAwardsCountByType(AwardBackendType::liveops), Medals);
}

TEST_F(Gallery, TranslatesMonthsAndTabs) {
  StartInMenu();
  const AwardTexts& texts = AwardsGallery::Instance()->Texts();
  const auto getShortMonthName = [&texts](int month) {
    const bool isFullName = false, withArabicFix = true;
    return texts.GetMonthLocalized(month, isFullName, withArabicFix);
  };
  EXPECT_EQ(getShortMonthName(3), "Mar");
  EXPECT_EQ(getShortMonthName(11), "Nov");
  // Without a translation, the key itself is returned.
  EXPECT_EQ(texts.GetLocalizedTab(AwardsTabType::None), "awards_tab_none") << "this tab has no translation";
}

TEST(HijriDates, AreConvertedFromGregorianDates) {
  // The first day of the Hijri calendar is July 18, 622 in this conversion. In the tabular
  // calendar the twelfth month has a 30th day only in leap years, and 1445 is one: it is year 5 of
  // its 30-year cycle.
  EXPECT_EQ(ui::ToHijri(DateTime(622, 7, 18)), (ui::HijriDate{1, 1, 1}));
  EXPECT_EQ(ui::ToHijri(DateTime(2024, 7, 6)), (ui::HijriDate{1445, 12, 30}));
  EXPECT_EQ(ui::ToHijri(DateTime(2024, 7, 7)), (ui::HijriDate{1446, 1, 1}));
}

class GalleryScreenshots : public Gallery, public testing::WithParamInterface<test::Player> {
 protected:
  // Expects the gallery to be open on the cups and leaves it on the medals. The number of texts is
  // checked instead of their content, so the check does not depend on a player's language.
  void CheckBothTabs(const std::string& screenshotName) {
    constexpr std::size_t NameAndProgress = 2, NameAndDate = 2;
    EXPECT_TRUE(CanTap("award_202603"));
    EXPECT_TRUE(CanTap("award_202601"));
    EXPECT_THAT(Texts("award_202603"), SizeIs(NameAndProgress));
    SaveScreenshot(screenshotName + "-cups");
    Tap("awards_tab_events");
    EXPECT_THAT(Texts("award_700000105"), SizeIs(NameAndDate));
    SaveScreenshot(screenshotName + "-medals");
  }
};

TEST_P(GalleryScreenshots, FitsIntoThePaneAndTheWindow) {
  setup.player = &GetParam();
  StartInMenu();
  GrantCupsAndMedals();
  OpenAwardsPane();
  CheckBothTabs("awards-" + GetParam().name + "-pane");
  // The pane has to come first: the next start changes the overlay in `setup`, and nothing
  // restores the me tab afterwards.
  Quit();

  StartInMenuWithoutMeTab();
  GrantCupsAndMedals();
  Tap("awards");
  CheckBothTabs("awards-" + GetParam().name + "-window");
}
INSTANTIATE_TEST_SUITE_P(Players, GalleryScreenshots, testing::ValuesIn(test::Players),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace awards
