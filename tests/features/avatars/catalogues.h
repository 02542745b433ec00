// Small avatar catalogues, and a fake game that uses the avatars module.
#pragma once

#include "core/services/project_context.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/avatars_settings.h"
#include "features/avatars/host.h"
#include "features/avatars/wire/catalogues.h"
#include "ui/windows/windows_manager.h"

namespace test {

// The rule types of basic avatars: a player earns them with points or with wins.
constexpr std::uint32_t Points = 0, Wins = 1;

using AvatarCosts = std::vector<std::pair<avatars::AvatarId, std::uint32_t>>;

inline avatars::AvatarsCatalogResponseBasicModel MakeCatalogueWithCosts(const AvatarCosts& costs,
                                                                        std::uint32_t ruleType = Wins) {
  avatars::AvatarsCatalogResponseBasicModel catalogue{{"https://cdn.example/"}};
  std::uint32_t order = 0;
  for (const auto& [id, cost] : costs)
    catalogue.models.push_back({{id, "basic/fox"}, ++order, {{ruleType, cost}}});
  return catalogue;
}

// Returns the avatar that the player is earning, or null if all are unlocked.
inline avatars::AvatarBasicModel* FindAvatarInProgress(avatars::AvatarsDataController& store) {
  return store.GetCurrentBasicAvatarModel();
}

// Returns the next avatar that needs a reward screen, or null. Also finds avatars whose progress hasn't been
// shown on the win screen yet.
inline avatars::AvatarBasicModel* FindPendingReward(avatars::AvatarsDataController& store) {
  return store.GetRewardScreenModel(true);
}

// Records some of the calls that the avatars module makes to the game.
struct FakeGame final : avatars::IAvatarsAdapter {
  void SoundRequest(avatars::AvatarsSoundPlacements) override { calls.emplace_back("click"); }
  ui::WindowsManager* GetWindowsManager() override {
    return core::ProjectContext::GetInstance<ui::WindowsManager>();
  }
  void ShowToast(std::string, std::string) override {}
  void ReturnToWinScreen() override { calls.emplace_back("to the win screen"); }
  void ReturnToMainScreen() override { calls.emplace_back("to the main screen"); }
  void OpenAvatarsScreen() override {}
  std::vector<base::TabBarButtonType> GetTabBarButtons() override { return tabs; }
  void ClickTabBar(base::TabBarButtonType tab) override { calls.emplace_back(base::NameOf(tab)); }
  void SetStatusBarState(platform::StatusBarStyle) override {}

  std::vector<base::TabBarButtonType> tabs;
  std::vector<std::string> calls;
};

}  // namespace test
