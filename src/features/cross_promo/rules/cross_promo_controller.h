// Decides when the maker's other game is offered: at most once in an interval, on the menu after a game, and
// once ever for each of two kinds of wins.
#pragma once

#include "base/scope.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "core/settings/config_controller.h"
#include "features/cross_promo/wire/cross_promo.h"
#include "game/flow/hooks/feature_games.h"

namespace cross_promo {

struct CrossPromoConfig {
  int Enabled = 1;
  int IntervalSeconds = 7 * 24 * 3600;

  bool IsEnabled() const { return Enabled == 1; }
  bool IsConfigValid() const { return (Enabled == 0 || Enabled == 1) && IntervalSeconds >= 0; }
};

// "cross_promo.dat". Without that file it takes over what earlier versions kept in the preferences.
class CrossPromoDataSerializationController final : public core::SaveFile<CrossPromoData> {
 public:
  CrossPromoDataSerializationController(base::Path file, const core::IDataProvider& preferences);
};

class CrossPromoController final : public game::ICrossPromoController {
 public:
  CrossPromoController(core::IConfigController& config, CrossPromoDataSerializationController& data);

  void SaveLevelsWin(TriggerType trigger, int count) override;
  void SaveLevelsWinShown(TriggerType trigger);
  void OnShow();

  bool NeedCrossPromoShowMain(std::string_view from) const;  // the screen before the menu
  bool NeedCrossPromoShowWin(TriggerType trigger) const;

 private:
  void ReadConfig(const core::IConfigController& config);
  bool ConditionByTime() const;

  CrossPromoDataSerializationController& _data;
  CrossPromoConfig _config;
  base::Scope _scope;
};

}  // namespace cross_promo
