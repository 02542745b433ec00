#include "game/flow/absence/deep_link_helper.h"
#include "menu/popups/screen_popups_resolver.h"
#include "tests/support/menu_game.h"
#include "ui/views/vard_popup.h"

namespace menu {
namespace {

using enum CallPlacement;
using testing::ElementsAre;

// A popup that is shown only while `wants` is true, and that records each call of `TryShow`.
class Popup final : public IPopup {
 public:
  Popup(int priority, std::vector<int>& asked) : _priority(priority), _asked(asked) {}
  PopupPriority Priority() const override { return static_cast<PopupPriority>(_priority); }
  bool IsActive() const override { return isActive; }
  bool TryShow() override {
    _asked.push_back(_priority);
    return wants;
  }
  bool isActive = true;
  bool wants = false;

 private:
  int _priority;
  std::vector<int>& _asked;
};

class PopupsTest : public test::MenuGame {
 protected:
  void SetUp() override { StartInMenu(); }
  void Make(ResolverType type, const std::vector<int>& priorities) {
    _resolver.emplace(Get<ui::WindowsManager>(), type);
    for (const int priority : priorities) Add(priority);
  }
  void Add(int priority) {
    auto popup = std::make_unique<Popup>(priority, _asked);
    _popups[priority] = popup.get();
    _resolver->Add(std::move(popup));
  }
  // Returns the priority of the popup that was shown, or 0 if none was.
  int Show(CallPlacement placement) {
    return static_cast<int>(_resolver->ShowPopup(placement).value_or(PopupPriority{}));
  }
  std::vector<int> TakeAsked() { return std::exchange(_asked, {}); }
  void OpenAlert() {
    Get<ui::WindowsManager>().Open<ui::VardPopupController>(ui::VardPopupData{.ScreenId = "alert"}, true);
    RunSeconds(0.5);
  }
  void CloseAlert() {
    Get<ui::WindowsManager>().Back();
    RunSeconds(0.5);
  }

  std::vector<int> _asked;
  std::map<int, Popup*> _popups;
  std::optional<ScreenPopupsResolver<IPopup>> _resolver;
};

TEST_F(PopupsTest, TheMostImportantThatWantsToIsShownAlone) {
  Make(ResolverType::MainScreen, {3, 2, 6, 1, 5, 4, 7});
  EXPECT_EQ(Show(Outside), 0);
  Add(8);
  EXPECT_EQ(Show(Outside), 0);
  EXPECT_THAT(TakeAsked(), ElementsAre(7, 6, 5, 4, 3, 2, 1, 8, 7, 6, 5, 4, 3, 2, 1));
  _popups[7]->wants = _popups[5]->wants = _popups[2]->wants = true;
  _popups[7]->isActive = false;
  EXPECT_EQ(Show(Outside), 5);
  EXPECT_THAT(TakeAsked(), ElementsAre(8, 6, 5));
  EXPECT_EQ(Show(Outside), 0) << "one is there";
  EXPECT_THAT(TakeAsked(), ElementsAre());

  int closed = 0;
  const auto listening = _resolver->PopupClosed.Subscribe([&] { ++closed; });
  _popups[5]->wants = false;
  _popups[5]->PopupClosed.Invoke(*_popups[5]);
  EXPECT_EQ(closed, 1);
  EXPECT_THAT(TakeAsked(), ElementsAre()) << "the next one waits a moment";
  RunSeconds(0.2);
  EXPECT_THAT(TakeAsked(), ElementsAre(8, 6, 5, 4, 3, 2));
}

TEST_F(PopupsTest, RequestsAreHeardWhenTheScreenIsReadyForThem) {
  Make(ResolverType::MainScreen, {1});
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeAsked(), ElementsAre()) << "before the menu has asked";
  Show(Outside);
  _resolver->SetActive(false);
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeAsked(), ElementsAre(1)) << "while the menu is hidden";
  _resolver->SetActive(true);
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeAsked(), ElementsAre(1));

  OpenAlert();
  _popups[1]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeAsked(), ElementsAre());
  CloseAlert();
  EXPECT_THAT(TakeAsked(), ElementsAre(1)) << "remembered until the window has closed";
  OpenAlert();
  _popups[1]->ShowPopupRequest.Invoke();
  Show(NextPopup);
  CloseAlert();
  EXPECT_THAT(TakeAsked(), ElementsAre()) << "forgotten when somebody else asked";

  Make(ResolverType::WinScreen, {101});
  _popups[101]->ShowPopupRequest.Invoke();
  EXPECT_THAT(TakeAsked(), ElementsAre(101)) << "a win screen is always ready";
}

TEST_F(PopupsTest, TheWinScreenAsksTheSamePopupAgain) {
  Make(ResolverType::WinScreen, {101, 102});
  _popups[102]->wants = true;
  EXPECT_EQ(Show(Outside), 102);
  _popups[102]->wants = false;
  _popups[102]->PopupClosed.Invoke(*_popups[102]);
  TakeAsked();
  EXPECT_EQ(Show(SamePopup), 102) << "whether it opened or not";
  EXPECT_THAT(TakeAsked(), ElementsAre(102));
}

TEST_F(PopupsTest, ComingBackAsksThemUnlessALinkWasFollowed) {
  Make(ResolverType::MainScreen, {1});
  auto& back = Get<game::DeepLinkHelper>().AfterProcessDeepLinkFromBackground;
  back.Invoke(true);
  RunFrames(2);
  EXPECT_THAT(TakeAsked(), ElementsAre());
  back.Invoke(false);
  EXPECT_THAT(TakeAsked(), ElementsAre());
  RunFrames(1);
  EXPECT_THAT(TakeAsked(), ElementsAre(1));
  Do("tap options");
  back.Invoke(false);
  RunFrames(2);
  EXPECT_THAT(TakeAsked(), ElementsAre()) << "the menu isn't on top";
}

TEST_F(PopupsTest, NothingIsAskedOfAScreenThatHasGone) {
  Make(ResolverType::MainScreen, {1});
  Show(Outside);
  _popups[1]->PopupClosed.Invoke(*_popups[1]);
  TakeAsked();
  _resolver.reset();
  RunSeconds(0.5);
  OpenAlert();
  CloseAlert();
  EXPECT_THAT(TakeAsked(), ElementsAre());
}

}  // namespace
}  // namespace menu
