// Fakes of the features that the main menu shows or opens. They record some of their calls in a `CallLog`.
#pragma once

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/engine.h"
#include "game/flow/hooks/feature_games.h"
#include "game/levels/difficulty/unlock_difficulty.h"
#include "menu/banners/banner_adapter.h"
#include "menu/banners/menu_banners.h"
#include "menu/features.h"
#include "menu/main_menu_slots.h"
#include "menu/me_controller.h"

namespace test {

// Creates a fake and adds it to the service container, which owns it until the game ends.
template <class Service, class Fake = Service>
Fake& BindFake() {
  return core::ProjectContext::Current()->Services().BindWithImplementation<Service>(
      std::make_unique<Fake>());
}

struct CallLog {
  static void Write(std::string entry) { Current().entries.push_back(std::move(entry)); }
  static std::vector<std::string> Take() { return std::exchange(Current().entries, {}); }
  static CallLog& Current() {
    auto* bound = core::ProjectContext::GetInstance<CallLog>();
    return bound ? *bound : BindFake<CallLog>();
  }
  std::vector<std::string> entries;
};

// Adds a layout with a coloured card that shows `name`. `inside` is the XML of the card's components.
inline engine::Template AddCard(engine::Engine& engine, const std::string& name, const std::string& inside,
                                const std::string& size = "0 0") {
  engine.GetAssets().AddText("layouts/" + name,
                             "<node name='" + name + "' size='" + size + "'>" + inside +
                                 "<node name='face' anchors='fill'><Image radius='18' color='@Sun'/>"
                                 "<node name='label' anchors='fill'><LocalizedText style='item' text='" +
                                 name +
                                 "' align='center capline' color='@Settings_CounterText'/>"
                                 "</node></node></node>");
  return engine::Template("layouts/" + name);
}

// --- the main menu

struct FakeBanner final : menu::BannerAdapterBase {
  void OnInitialize(const menu::BannerContext&) override { CallLog::Write("initialize"); }
  void Show() override {
    CallLog::Write("show");
    BannerAdapterBase::Show();
  }
  void Hide() override {
    CallLog::Write("hide");
    BannerAdapterBase::Hide();
  }
  void OnSubscribe() override { CallLog::Write("subscribe"); }
  void OnUnsubscribe() override { CallLog::Write("unsubscribe"); }
};
struct FakeMenuWidget final : engine::Component, menu::IMenuWidget {
  bool TryActivate() override { return isDue; }
  bool isDue = true;
};
// Adds a fake banner and fake widgets to the main menu. They appear the next time the main menu is created.
inline void FillMenuSlots(engine::Engine& engine) {
  engine.GetTypes().Add<FakeBanner>("FakeBanner");
  engine.GetTypes().Add<FakeMenuWidget>("FakeMenuWidget");
  core::ProjectContext::Get<menu::MainMenuSlots>() = {
      .Rank = AddCard(engine, "Rank", "<FakeMenuWidget/>"),
      .SudokuOfTheDay = AddCard(engine, "Day", "<FakeMenuWidget/>"),
      .BestScores = AddCard(engine, "Best", "<FakeMenuWidget/>")};
  AddCard(engine, "Banner", "<FakeBanner/>");
  menu::AddBanner(core::ProjectContext::Current()->Services(), {.Layout = "layouts/Banner", .Data = {}});
}

struct FakeMe final : menu::ISudokuMeController {
  bool IsEnabled() const override { return true; }
  void OpenWindow(const std::vector<base::TabBarButtonType>& tabs) override { shownTabs = tabs; }
  std::vector<base::TabBarButtonType> shownTabs;
};

// --- the difficulty sheet

inline constexpr const char* MathPuzzleInList = R"({"groups": {"ab_math_new": "ab_math_new_list"}})";
struct FakeMathPuzzle final : menu::IMathPuzzleController {
  Level GetLevel() const override { return level; }
  void OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) override {
    ui::Run(beforeOpen);
    CallLog::Write(std::string(adsPlacement));
  }
  void OpenTutorial() override { CallLog::Write("math tutorial"); }
  Level level{11, true};
};

// By default, Hard and Expert are locked. The menu must then also lock all harder difficulties.
struct FakeUnlocker final : game::IUnlockDifficultyController {
  using enum base::LevelDifficulty;
  bool Enabled() const override { return true; }
  bool IsDifficultyUnlocked(base::LevelDifficulty difficulty) const override {
    return !missingWins.contains(difficulty);
  }
  int LevelsToUnlockedDifficulty(base::LevelDifficulty difficulty) const override {
    return IsDifficultyUnlocked(difficulty) ? 0 : missingWins.at(difficulty);
  }
  void SaveUnlockPopupShown(base::LevelDifficulty difficulty) override { announcedDifficulty = difficulty; }
  void SaveSolvedCount(base::LevelDifficulty, int) override {}

  std::map<base::LevelDifficulty, int> missingWins{{Hard, 3}, {Expert, 1}};  // for the locked difficulties
  base::LevelDifficulty announcedDifficulty = Undefined;
};

struct FakeExperience final : game::IUserProgressManager {
  using enum base::LevelDifficulty;
  bool ShowsOnlyExperience() const override { return false; }
  std::map<base::LevelDifficulty, int> GetDifficultiesExperience() const override { return experience; }

  std::map<base::LevelDifficulty, int> experience{{Easy, 20}, {Medium, 30}, {Hard, 45}};
};

}  // namespace test
