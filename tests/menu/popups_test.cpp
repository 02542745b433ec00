#include "game/flow/absence/deep_link_helper.h"
#include "menu/popups/screen_popups_resolver.h"
#include "tests/support/menu_game.h"
#include "ui/popups/vard_popup.h"

namespace menu {
namespace {

using enum CallPlacement;
using testing::ElementsAre;

// A popup that is shown only while `canShow` is true, and that records each call to `TryShow`.
class FakePopup final : public IPopup {
 public:
  FakePopup(int priority, std::vector<int>& triedPopups) : _priority(priority), _triedPopups(triedPopups) {}
  PopupPriority Priority() const override { return static_cast<PopupPriority>(_priority); }
  bool IsActive() const override { return isActive; }
  bool TryShow() override {
    _triedPopups.push_back(_priority);
    return canShow;
  }
  bool isActive = true;
  bool canShow = false;

 private:
  int _priority;
  std::vector<int>& _triedPopups;
};

class PopupsTest : public test::MenuGame {
 protected:
  void SetUp() override { StartInMenu(); }
  void CreateResolver(ResolverType type, const std::vector<int>& priorities) {
    _resolver.emplace(Get<ui::WindowsManager>(), type);
    for (const int priority : priorities) AddPopup(priority);
  }
  void AddPopup(int priority) {
    auto popup = std::make_unique<FakePopup>(priority, _triedPopups);
    _popups[priority] = popup.get();
    _resolver->Add(std::move(popup));
  }
  static constexpr int NoPopup = 0;
  // These functions return the priority of the popup that was shown.
  int ShowPopupOfOpenedScreen() { return ShowPopup(Outside); }
  int ShowNextPopup() { return ShowPopup(NextPopup); }
  // Returns the priority of the last popup even if it had nothing to show.
  int RetryLastPopup() { return ShowPopup(SamePopup); }

  void RequestPopup(int priority) { _popups[priority]->ShowPopupRequest.Invoke(); }
  void ReportPopupClosed(int priority) { _popups[priority]->PopupClosed.Invoke(*_popups[priority]); }
  std::vector<int> TakeTriedPopups() { return std::exchange(_triedPopups, {}); }
  void OpenAlert() {
    Get<ui::WindowsManager>().Open<ui::VardPopupController>(ui::VardPopupData{.ScreenId = "alert"}, true);
    RunSeconds(0.5);
  }
  void CloseAlert() {
    Get<ui::WindowsManager>().Back();
    RunSeconds(0.5);
  }

  std::vector<int> _triedPopups;
  std::map<int, FakePopup*> _popups;
  std::optional<ScreenPopupsResolver<IPopup>> _resolver;

 private:
  int ShowPopup(CallPlacement placement) {
    return static_cast<int>(_resolver->ShowPopup(placement).value_or(PopupPriority{}));
  }
};

TEST_F(PopupsTest, OnlyTheMostImportantAvailablePopupIsShown) {
  CreateResolver(ResolverType::MainScreen, {3, 2, 6, 1, 5, 4, 7});
  EXPECT_EQ(ShowPopupOfOpenedScreen(), NoPopup);
  AddPopup(8);
  EXPECT_EQ(ShowPopupOfOpenedScreen(), NoPopup);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(7, 6, 5, 4, 3, 2, 1, 8, 7, 6, 5, 4, 3, 2, 1));
  _popups[7]->canShow = _popups[5]->canShow = _popups[2]->canShow = true;
  _popups[7]->isActive = false;
  EXPECT_EQ(ShowPopupOfOpenedScreen(), 5);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(8, 6, 5));
  EXPECT_EQ(ShowPopupOfOpenedScreen(), NoPopup) << "another popup is open";
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
}

TEST_F(PopupsTest, TheNextPopupIsTriedAMomentAfterOneHasClosed) {
  constexpr int LowPriority = 1, HighPriority = 2;
  CreateResolver(ResolverType::MainScreen, {LowPriority, HighPriority});
  _popups[HighPriority]->canShow = true;
  EXPECT_EQ(ShowPopupOfOpenedScreen(), HighPriority);
  TakeTriedPopups();
  int closedPopups = 0;
  const auto subscription = _resolver->PopupClosed.Subscribe([&] { ++closedPopups; });
  _popups[HighPriority]->canShow = false;
  ReportPopupClosed(HighPriority);
  EXPECT_EQ(closedPopups, 1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  RunSeconds(0.2);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(HighPriority, LowPriority));
}

TEST_F(PopupsTest, TheMenuIgnoresRequestsUntilItHasShownPopupsItself) {
  CreateResolver(ResolverType::MainScreen, {1});
  RequestPopup(1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  ShowPopupOfOpenedScreen();
  TakeTriedPopups();
  _resolver->SetActive(false);
  RequestPopup(1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre()) << "the menu is hidden";
  _resolver->SetActive(true);
  RequestPopup(1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(1));
}

TEST_F(PopupsTest, ARequestWaitsUntilAnAlertHasClosed) {
  CreateResolver(ResolverType::MainScreen, {1});
  ShowPopupOfOpenedScreen();
  TakeTriedPopups();
  OpenAlert();
  RequestPopup(1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  CloseAlert();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(1));
}

TEST_F(PopupsTest, AnAttemptToShowTheNextPopupCancelsAWaitingRequest) {
  CreateResolver(ResolverType::MainScreen, {1});
  ShowPopupOfOpenedScreen();
  TakeTriedPopups();
  OpenAlert();
  RequestPopup(1);
  EXPECT_EQ(ShowNextPopup(), NoPopup) << "the alert is still open";
  CloseAlert();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
}

TEST_F(PopupsTest, AWinScreenAcceptsRequestsImmediately) {
  CreateResolver(ResolverType::WinScreen, {101});
  RequestPopup(101);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(101));
}

TEST_F(PopupsTest, TheWinScreenTriesOnlyTheLastPopupAgain) {
  constexpr int LowPriority = 101, HighPriority = 102;
  CreateResolver(ResolverType::WinScreen, {LowPriority, HighPriority});
  _popups[HighPriority]->canShow = true;
  EXPECT_EQ(ShowPopupOfOpenedScreen(), HighPriority);
  _popups[HighPriority]->canShow = false;
  ReportPopupClosed(HighPriority);
  TakeTriedPopups();
  EXPECT_EQ(RetryLastPopup(), HighPriority) << "its priority is returned even if it doesn't open";
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(HighPriority));
}

TEST_F(PopupsTest, PopupsAreTriedWhenThePlayerReturnsToTheMenuWithoutALink) {
  CreateResolver(ResolverType::MainScreen, {1});
  auto& returnedToGame = Get<game::DeepLinkHelper>().AfterProcessDeepLinkFromBackground;
  constexpr bool LinkWasFollowed = true, NoLinkWasFollowed = false;
  returnedToGame.Invoke(LinkWasFollowed);
  RunFrames(2);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  returnedToGame.Invoke(NoLinkWasFollowed);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  RunFrames(1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(1));
  Do("tap options");
  returnedToGame.Invoke(NoLinkWasFollowed);
  RunFrames(2);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre()) << "the menu isn't on top";
}

TEST_F(PopupsTest, NoPopupIsTriedAfterTheScreenHasClosed) {
  CreateResolver(ResolverType::MainScreen, {1});
  ShowPopupOfOpenedScreen();
  ReportPopupClosed(1);
  TakeTriedPopups();
  _resolver.reset();  // the menu destroys it when it is unloaded
  RunSeconds(0.5);
  OpenAlert();
  CloseAlert();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
}

}  // namespace
}  // namespace menu
