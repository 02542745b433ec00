#include "game/flow/deep_link_helper.h"

#include "base/terms/window_ids.h"
#include "tests/app/game_in_menu.h"
#include "ui/views/popup_utils.h"

namespace app {
namespace {

using base::WindowsId;
using game::DeepLinkAnswer;

class Feature final : public game::IDeeplinkProcessor {
 public:
  Feature(std::string_view key, DeepLinkAnswer answer, std::string& asked)
      : _key(key), _answer(answer), _asked(asked) {}
  std::string_view Key() const override { return _key; }
  DeepLinkAnswer Handle(const std::string& link) override {
    _asked += link + " ";
    return _answer;
  }

 private:
  std::string_view _key;
  DeepLinkAnswer _answer;
  std::string& _asked;
};

class DeepLinkTest : public test::GameInMenu {
 protected:
  void SetUp() override {
    GameInMenu::SetUp();
    _links.Add(std::make_unique<Feature>("game://race", DeepLinkAnswer::DelayNeeded, _asked));
    _links.Add(std::make_unique<Feature>("game://", DeepLinkAnswer::Success, _asked));
    _heard = _links.AfterProcessDeepLinkFromBackground.Subscribe(
        [this](bool isFollowed) { _asked += isFollowed ? "followed " : "ignored "; });
  }
  std::string TakeAsked() { return std::exchange(_asked, {}); }
  void ComeBackBy(std::string link) {
    Get<platform::NativeStandIn>().Script().Link = std::move(link);
    _links.ProcessDeepLinkFromBackground();
  }

  std::string _asked;
  std::vector<std::string> _sent;
  game::DeepLinkHelper _links{{_folder / "files/save/db.sqlite", _folder / "files/no_such_file"},
                              [this](const base::Path& file) { _sent.push_back(file.filename()); }};
  base::Subscription _heard;
};

TEST_F(DeepLinkTest, FirstThatKnowsTheLinkGetsItAndOneSecondTry) {
  EXPECT_FALSE(_links.ProcessDeepLink("other://race"));
  EXPECT_TRUE(_links.ProcessDeepLink("game://croco"));
  EXPECT_EQ(TakeAsked(), "game://croco ");

  // Whoever isn't ready is asked again where that still makes sense.
  for (const auto& [top, again] :
       {std::pair{WindowsId::OptionsWindow, ""}, {WindowsId::MainMenuWindow, "game://races "}}) {
    Open(top);
    EXPECT_FALSE(_links.ProcessDeepLink("game://races", true));
    RunSeconds(0.9);
    EXPECT_EQ(TakeAsked(), "game://races ");
    RunSeconds(2);
    EXPECT_EQ(TakeAsked(), again);
  }
}

TEST_F(DeepLinkTest, LinkFromTheBackgroundNeedsTheMainMenuWithoutPopups) {
  ComeBackBy("game://croco");
  EXPECT_EQ(TakeAsked(), "ignored ");
  _links.HandleDeepLinks = true;
  ComeBackBy("game://croco");
  EXPECT_EQ(TakeAsked(), "game://croco followed ");
  ComeBackBy("");
  EXPECT_EQ(TakeAsked(), "ignored ");
  Open(WindowsId::MainMenuWindow);
  ui::PopupUtils::OpenNoInternetPopup(Get<ui::WindowsManager>());
  ComeBackBy("game://croco");
  EXPECT_EQ(TakeAsked(), "ignored ");
}

TEST_F(DeepLinkTest, SupportLinkSendsTheFilesThatExist) {
  ComeBackBy("vardimontsudoku://dump?to=elsewhere");
  EXPECT_EQ(_sent, std::vector<std::string>{"db.sqlite"});
}

}  // namespace
}  // namespace app
