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
#include "ui/packs/picture_holder.h"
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
  void StartAndOpenMenu(bool hasMe = true) {
    setup.features = {{"awards", "me"}};
    if (!hasMe) setup.overlay = R"({"features": {"Me": false}})";
    Start();
    ToMenu();
  }
  void OpenPane() {
    Tap("tab_me");
    Tap("me_awards");
  }
  void GrantAwards() {
    for (int month = 1; month <= 12; ++month) test::SetCupProgress(2025, month, month == 7 ? 27 : 31);
    test::SetCupProgress(2026, 1, 31);
    test::SetCupProgress(2026, 2, 0);
    test::SetCupProgress(2026, 3, 9);
    test::GrantMedal(0, DateTime(2025, 11, 18));
    for (int number = 1; number < 5; ++number) test::GrantMedal(number, DateTime(2026, 2, number));
  }
  int CountCatalogueRequests() {
    const core::Json response = Do("requests");
    return static_cast<int>(
        std::ranges::count_if(response.Find("requests")->Items(), [](const core::Json& request) {
          return request.Find("url")->AsText()->ends_with("/awards/api/v1/awards");
        }));
  }
};

struct FakeCalendar final : ICalendar {
  void OpenCalendarFromAwards(DateTime month) override { months.push_back(month); }
  std::vector<DateTime> months;
};

TEST_F(Gallery, ShowsCupsAndMedalsAndMarksEachTabAsSeen) {
  StartAndOpenMenu();
  GrantAwards();
  test::SetCupProgress(2026, 2, 28);
  EXPECT_EQ(Awards().GetTotalUnwatched(), 6);
  TakeEvents();
  OpenPane();
  EXPECT_THAT(TakeEvents("g_awards_open"), SizeIs(1));
  EXPECT_THAT(Texts("award_202603"), ElementsAre("March", "9 of 31"));
  EXPECT_THAT(Texts("award_202602"), ElementsAre("February", "Completed"));
  EXPECT_LT(PlaceOf("award_202603").x, PlaceOf("award_202601").x);
  EXPECT_THAT(Texts("awards_tab_challenges"), ElementsAre("Challenges"));
  EXPECT_THAT(Texts("awards_tab_events"), Contains("5"));

  Do("drag award_202602 -3 0 0.3");
  Wait(0.6);
  EXPECT_EQ(Awards().GetTotalUnwatched(), 5);
  Do("drag award_202602 -80 0 0.2");
  Wait(0.6);
  EXPECT_THAT(Texts("award_700000105"), ElementsAre("Seasonal event", "02/04/2026"));
  EXPECT_THAT(Texts("awards_tab_events"), ElementsAre("Events"));

  Back();
  Tap("me_awards");
  EXPECT_TRUE(Sees("award_700000105")) << "it opens on the tab that it was left on";
  KillAndStart();
  EXPECT_EQ(Awards().GetTotalUnwatched(), 0);
}

TEST_F(Gallery, IsASeparateWindowIfThereIsNoMeTab) {
  StartAndOpenMenu(false);
  test::GrantMedal(0, Now());
  EXPECT_THAT(Texts("awards"), Contains("1"));
  Tap("awards");
  EXPECT_EQ(Screen(), "awards_screen");
  Tap("awards_tab_events");
  EXPECT_TRUE(Sees("award_700000101"));
  for (const bool usesBackKey : {false, true}) {
    if (usesBackKey) Tap("awards");
    TakeEvents();
    usesBackKey ? Back() : Tap("done");
    EXPECT_EQ(TakeEvents("g_awards_action").at(0).Find("action")->AsText(), "back");
    EXPECT_EQ(Screen(), "start");
  }
  EXPECT_THAT(Texts("awards"), testing::Not(Contains("1")));

  test::GrantMedal(1, Now());
  Do("network off");
  Tap("awards");
  EXPECT_TRUE(Sees("Connect to the internet to see your awards."));
  SaveScreenshot("awards-window-toast");
  Back();

  Awards().SetOptions(ActiveOptions::Events);
  core::ProjectContext::Get<ui::WindowsManager>().Open<AwardsScreenVc>(
      AwardsScreenData{.IsBackButtonType = true});
  Wait(0.6);
  EXPECT_FALSE(Sees("awards_tab_events") || Sees("done"));
  EXPECT_TRUE(Sees("award_700000101"));
  Tap("toast/close");
  SaveScreenshot("awards-one-tab");
  Tap("back");
  EXPECT_EQ(Screen(), "start");
}

TEST_F(Gallery, TappingACupOpensItsMonthInTheCalendar) {
  FakeCalendar calendar;
  StartAndOpenMenu();
  GrantAwards();
  OpenPane();
  TakeEvents();
  Tap("award_202601");
  EXPECT_EQ(Screen(), "me");
  EXPECT_THAT(TakeEvents("g_awards_action"), IsEmpty());

  core::ProjectContext::Current()->Services().BindExisting<ICalendar>(calendar);
  Tap("award_202503");
  EXPECT_THAT(calendar.months, ElementsAre(DateTime(2025, 3, 1)));
  EXPECT_EQ(TakeEvents("g_awards_action").at(0).Find("action")->AsText(), "dc_calendar");
  EXPECT_THAT(Stack(), testing::Not(Contains("me")));
  Quit();
}

TEST_F(Gallery, ReportsFailedPicturesOncePerVisit) {
  StartAndOpenMenu();
  GrantAwards();
  Do("network off");
  TakeEvents();
  OpenPane();
  EXPECT_TRUE(Sees("No connection") && Sees("award_202603/placeholder/no_wifi"));
  SaveScreenshot("awards-offline");
  Wait(5.5);
  EXPECT_FALSE(Sees("No connection"));
  Tap("awards_tab_events");
  const auto toasts = TakeEvents("awards_toast_show");
  ASSERT_THAT(toasts, SizeIs(1));
  EXPECT_EQ(toasts[0].Find("type")->AsText(), "offline");

  Back();
  Do("network on");
  Do("fail cdn garbage");
  Tap("me_awards");
  WaitFor("Couldn’t load your awards");
  Tap("toast/close");
  EXPECT_FALSE(Sees("Couldn’t load your awards"));

  Back();
  Do("fail cdn slow");
  Tap("me_awards");
  SaveScreenshot("awards-loading");
  EXPECT_THAT(Texts("award_700000105"), IsEmpty());
  Wait(5);
  EXPECT_THAT(Texts("award_700000105"), Contains("Seasonal event"));
}

TEST_F(Gallery, TheRetryButtonLoadsTheCatalogueWithoutRepeatedRequests) {
  setup.options = "--offline";
  StartAndOpenMenu();
  test::GrantMedal(0, Now());
  int retries = 0;
  const auto retrySubscription = Awards().OnShowChallengesAwardsRetry.Subscribe([&] { ++retries; });
  OpenPane();
  Tap("awards_tab_events");
  EXPECT_THAT(Texts("events"), Contains("No connection"));
  SaveScreenshot("awards-retry");
  EXPECT_EQ(retries, 0);
  Do("network on");
  Tap("events/notices/unavailable/failure/below/retry", 0.02);
  EXPECT_TRUE(Sees("spinner"));
  Wait(1);
  EXPECT_THAT(Texts("award_700000101"), Contains("Seasonal event"));

  Tap("awards_tab_challenges");
  Back();
  CountCatalogueRequests();
  retries = 0;
  Tap("me_awards", 3);
  EXPECT_EQ(CountCatalogueRequests(), 1);
  Tap("retry", 3);
  EXPECT_EQ(CountCatalogueRequests(), 1);
  EXPECT_EQ(retries, 2);
  test::SetCupProgress(2026, 3, 1);
  Wait(0.5);
  EXPECT_THAT(Texts("award_202603"), Contains("1 of 31"));
}

TEST_F(Gallery, ARequestWithoutAResponseEndsTheLoadingAnimation) {
  setup.features = {{"awards", "me"}};
  Launch();
  Do("fail awards hang");
  ToMenu();
  test::SetCupProgress(2026, 3, 9);
  OpenPane();
  EXPECT_TRUE(Sees("spinner"));
  WaitFor("retry", 30);
  Do("fail awards none");
  Tap("retry", 1);
  EXPECT_THAT(Texts("award_202603"), Contains("9 of 31"));
}

TEST_F(Gallery, TheCatalogueLoadsOnASlowConnection) {
  setup.features = {{"awards", "me"}};
  Launch();
  const servers::Servers::Settings settings{
      content::BuiltInRoot, Folder() / "../servers", base::ProgramFolder() / "served",
      core::ProjectContext::Get<servers::BuiltInServers>().ServiceSettings()};
  Engine().GetWeb().SetTransport(
      std::make_unique<engine::InProcessTransport>(Engine(), [this, settings](engine::SentRequest request) {
        request.address = request.address.substr(settings.root.size());
        const servers::Response response = servers::Servers(settings).Serve(request, Now());
        return engine::ServerResponse{.status = response.status,
                                      .headers = response.headers,
                                      .body = response.body,
                                      .file = response.file,
                                      .duration = 20};
      }));
  ToMenu();
  WaitUntil(
      "the catalogue", [] { return Awards().IsCatalogDownloaded(); }, 25);
}

TEST_F(Gallery, KeepsOnlyThePicturesNearTheVisibleAreaInMemory) {
  StartAndOpenMenu();
  for (int month = 0; month < 120; ++month) test::SetCupProgress(2016 + month / 12, month % 12 + 1, 31);
  OpenPane();
  const auto findPicture = [](std::uint32_t id) {
    std::weak_ptr<engine::Picture> picture;
    const auto request = Awards().ProvideSprite(id, AwardResourceType::Thumbnail,
                                                [&](auto loadedPicture) { picture = loadedPicture; });
    return picture;
  };
  const auto countPicturesInMemory = [&] {
    int count = 0;
    for (int month = 1; month <= 12; ++month) count += !findPicture(servers::CupId(2025, month)).expired();
    return count;
  };
  EXPECT_GE(countPicturesInMemory(), 9);
  auto& page = *core::ProjectContext::Get<ui::WindowsManager>().GetTop()->GetView()->FindDeep("challenges");
  auto& list = *page.GetInChildren<ui::RecyclingList>();
  list.JumpTo(list.Count() - 1);
  Wait(0.5);
  EXPECT_THAT(Texts("award_201601"), Contains("January"));
  EXPECT_LE(page.GetAllInChildren<ui::PictureHolder>().size(), 18u);
  Back();
  EXPECT_EQ(countPicturesInMemory(), 0);
}

TEST_F(Gallery, TheTabletPanelAdaptsToTheTabAndTheOrientation) {
  setup.player = &test::Players[5];
  StartAndOpenMenu();
  GrantAwards();
  Awards().DataManager().Data.EventModels.clear();
  OpenPane();
  const float fullHeight = PlaceOf("island").height;
  EXPECT_GT(PlaceOf("award_202509").y, PlaceOf("award_202510").y);
  Tap("awards_tab_events", 0.1);
  Tap("awards_tab_challenges", 0.1);
  Tap("awards_tab_events");
  EXPECT_TRUE(Sees("No awards yet"));
  EXPECT_FALSE(Sees("award_202603"));
  EXPECT_LT(PlaceOf("island").height, fullHeight - 300);
  SaveScreenshot("awards-tablet-empty");
  Tap("awards_tab_challenges");
  EXPECT_FLOAT_EQ(PlaceOf("island").height, fullHeight);
  Do("rotate");
  Wait(0.5);
  EXPECT_FLOAT_EQ(PlaceOf("award_202509").y, PlaceOf("award_202510").y);
}

TEST_F(Gallery, ProvidesCountsAndTextsThatNoScreenUses) {
  StartAndOpenMenu();
  GrantAwards();
  const AwardsGallery& gallery = AwardsGallery::Instance();
  EXPECT_EQ(gallery.GetAwardsCountByType(AwardBackendType::dc), 12);
  EXPECT_EQ(gallery.GetAwardsCountByType(AwardBackendType::liveops), 5);
  EXPECT_EQ(gallery.GetMonthLocalized(3, false, true), "Mar");
  EXPECT_EQ(gallery.GetMonthLocalized(11, false, true), "Nov");
  EXPECT_EQ(gallery.GetLocalizedTab(AwardsTabType::None), "awards_tab_none");
  EXPECT_EQ(ui::ToHijri(DateTime(622, 7, 18)), (ui::HijriDate{1, 1, 1}));
  EXPECT_EQ(ui::ToHijri(DateTime(2024, 7, 6)), (ui::HijriDate{1445, 12, 30}));
  EXPECT_EQ(ui::ToHijri(DateTime(2024, 7, 7)), (ui::HijriDate{1446, 1, 1}));
}

class GalleryScreenshots : public Gallery, public testing::WithParamInterface<test::Player> {};

TEST_P(GalleryScreenshots, FitsIntoThePaneAndTheWindow) {
  setup.player = &GetParam();
  for (const bool hasMe : {true, false}) {
    StartAndOpenMenu(hasMe);
    GrantAwards();
    hasMe ? OpenPane() : Tap("awards");
    const std::string name = "awards-" + GetParam().name + (hasMe ? "-pane" : "-window");
    EXPECT_TRUE(CanTap("award_202603") && CanTap("award_202601"));
    EXPECT_THAT(Texts("award_202603"), SizeIs(2));
    SaveScreenshot(name + "-cups");
    Tap("awards_tab_events");
    EXPECT_THAT(Texts("award_700000105"), SizeIs(2));
    SaveScreenshot(name + "-medals");
    Quit();
  }
}
INSTANTIATE_TEST_SUITE_P(Players, GalleryScreenshots, testing::ValuesIn(test::Players),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace awards
