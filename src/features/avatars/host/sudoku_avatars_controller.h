// Adds progress towards the next avatar after each win, and shows new avatars on the win screen.
#pragma once

#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/host/avatars_config_provider.h"
#include "game/flow/hooks/feature_games.h"
#include "ui/themes/game_theme_manager.h"

namespace avatars {

class ISudokuAvatarsController : public game::ISudokuAvatarsController {
 public:
  virtual bool IsEnabledAndValid() const = 0;
  virtual bool TryShowRewardPopup() = 0;  // shows at most one avatar per call
  virtual void AddProgress(std::uint32_t value) = 0;
};

class DummyAvatarsController final : public ISudokuAvatarsController {
 public:
  bool IsEnabledAndValid() const override { return false; }
  bool TryShowRewardPopup() override { return false; }
  void AddProgress(std::uint32_t) override {}
  void ResetRewardPopups() override {}
};

class SudokuAvatarsController final : public ISudokuAvatarsController {
 public:
  struct Services {
    AvatarsController& avatars;
    const ui::GameThemeManager& themes;
    base::GlobalSignals& signals;
  };
  // Discards reward screens that are left over from the previous session.
  SudokuAvatarsController(Services services, AvatarsCostType costType);

  bool IsEnabledAndValid() const override { return _services.avatars.IsEnabled(); }
  bool TryShowRewardPopup() override;
  void AddProgress(std::uint32_t value) override;
  void ResetRewardPopups() override { _services.avatars.ResetRewardScreenQueue(); }

 private:
  Services _services;
  AvatarsCostType _costType;
  base::Scope _scope;
};

}  // namespace avatars
