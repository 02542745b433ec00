#include "game/flow/absence/deep_link_helper.h"
#include "menu/popups/screen_popups_resolver.h"
#include "tests/support/menu_game.h"
#include "ui/views/vard_popup.h"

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
  // Returns the priority of the popup that was shown.
  int ShowPopup(CallPlacement placement) {
    return static_cast<int>(_resolver->ShowPopup(placement).value_or(PopupPriority{}));
  }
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
};

TEST_F(PopupsTest, OnlyTheMostImportantAvailablePopupIsShown) {
  CreateResolver(ResolverType::MainScreen, {3, 2, 6, 1, 5, 4, 7});
  EXPECT_EQ(ShowPopup(Outside), NoPopup);
  AddPopup(8);
  EXPECT_EQ(ShowPopup(Outside), NoPopup);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(7, 6, 5, 4, 3, 2, 1, 8, 7, 6, 5, 4, 3, 2, 1));
  _popups[7]->canShow = _popups[5]->canShow = _popups[2]->canShow = true;
  _popups[7]->isActive = false;
  EXPECT_EQ(ShowPopup(Outside), 5);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(8, 6, 5));
  EXPECT_EQ(ShowPopup(Outside), NoPopup) << "another popup is open";
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
}

TEST_F(PopupsTest, TheNextPopupIsTriedAMomentAfterOneHasClosed) {
  CreateResolver(ResolverType::MainScreen, {1, 2});
  _popups[2]->canShow = true;
  EXPECT_EQ(ShowPopup(Outside), 2);
  TakeTriedPopups();
  int closedPopups = 0;
  const auto subscription = _resolver->PopupClosed.Subscribe([&] { ++closedPopups; });
  _popups[2]->canShow = false;
  _popups[2]->PopupClosed.Invoke(*_popups[2]);
  EXPECT_EQ(closedPopups, 1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  RunSeconds(0.2);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(2, 1));
}

TEST_F(PopupsTest, TheMenuIgnoresRequestsUntilItHasShownPopupsItself) {
  CreateResolver(ResolverType::MainScreen, {1});
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  ShowPopup(Outside);
  TakeTriedPopups();
  _resolver->SetActive(false);
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre()) << "the menu is hidden";
  _resolver->SetActive(true);
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(1));
}

TEST_F(PopupsTest, ARequestWaitsUntilAnAlertHasClosed) {
  CreateResolver(ResolverType::MainScreen, {1});
  ShowPopup(Outside);
  TakeTriedPopups();
  OpenAlert();
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  CloseAlert();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(1));

  OpenAlert();
  _popups[1]->ShowPopupRequest.Invoke();
  ShowPopup(NextPopup);
  CloseAlert();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre()) << "a newer request has replaced it";
}

TEST_F(PopupsTest, AWinScreenAcceptsRequestsImmediately) {
  CreateResolver(ResolverType::WinScreen, {101});
  _popups[101]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(101));
}

TEST_F(PopupsTest, TheWinScreenCanShowTheSamePopupAgain) {
  CreateResolver(ResolverType::WinScreen, {101, 102});
  _popups[102]->canShow = true;
  EXPECT_EQ(ShowPopup(Outside), 102);
  _popups[102]->canShow = false;
  _popups[102]->PopupClosed.Invoke(*_popups[102]);
  TakeTriedPopups();
  EXPECT_EQ(ShowPopup(SamePopup), 102) << "even if it doesn't open";
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(102));
}

TEST_F(PopupsTest, PopupsAreTriedWhenThePlayerReturnsToTheMenuWithoutALink) {
  CreateResolver(ResolverType::MainScreen, {1});
  auto& returned = Get<game::DeepLinkHelper>().AfterProcessDeepLinkFromBackground;
  const bool wasLinkFollowed = true;
  returned.Invoke(wasLinkFollowed);
  RunFrames(2);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  returned.Invoke(!wasLinkFollowed);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
  RunFrames(1);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre(1));
  Do("tap options");
  returned.Invoke(!wasLinkFollowed);
  RunFrames(2);
  EXPECT_THAT(TakeTriedPopups(), ElementsAre()) << "the menu isn't on top";
}

TEST_F(PopupsTest, NoPopupIsTriedAfterTheScreenHasClosed) {
  CreateResolver(ResolverType::MainScreen, {1});
  ShowPopup(Outside);
  _popups[1]->PopupClosed.Invoke(*_popups[1]);
  TakeTriedPopups();
  _resolver.reset();
  RunSeconds(0.5);
  OpenAlert();
  CloseAlert();
  EXPECT_THAT(TakeTriedPopups(), ElementsAre());
}

}  // namespace
}  // namespace menu
