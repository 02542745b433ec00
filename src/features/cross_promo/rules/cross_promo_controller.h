// Decides when to show the popup that promotes another game by the same developer. There is a minimum time
// between two popups. The popup can appear:
//
//   whenever the player returns from a level to the main menu
//   once after the player's third win
//   once after the first win in a killer level of an event
#pragma once

#include "base/scope.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "core/settings/config_controller.h"
#include "features/cross_promo/wire/cross_promo.h"

namespace cross_promo {

struct CrossPromoConfig {
  int Enabled = 1;
  int IntervalSeconds = 7 * 24 * 3600;

  bool IsEnabled() const { return Enabled == 1; }
  bool IsConfigValid() const { return (Enabled == 0 || Enabled == 1) && IntervalSeconds >= 0; }
};

// Stores when the popup was last shown. If "cross_promo.dat" can't be read, uses the preferences, where
// earlier versions stored the same data.
class CrossPromoDataSerializationController final : public core::SaveFile<CrossPromoData> {
 public:
  CrossPromoDataSerializationController(base::Path file, const core::IDataProvider& preferences);
};

// Counts the wins that make the popup appear.
class ICrossPromoController {
 public:
  enum class TriggerType { LevelsWin = 0, BrambleWin = 1 };
  virtual ~ICrossPromoController() = default;
  virtual void SaveLevelsWin(TriggerType trigger, int count) = 0;
};

class CrossPromoController final : public ICrossPromoController {
 public:
  CrossPromoController(core::IConfigController& config, CrossPromoDataSerializationController& data);

  void SaveLevelsWin(TriggerType trigger, int count) override;
  // Returns true if the popup must open on the win screen now. If so, also stores that it was shown.
  bool TryUseWinTrigger(TriggerType trigger);
  // Returns true if the popup must open in the main menu, to which the player has returned from this screen.
  bool NeedCrossPromoShowMain(std::string_view previousScreenId) const;
  void OnShow();  // stores and reports that the popup was shown

  // The steps of TryUseWinTrigger().
  bool NeedCrossPromoShowWin(TriggerType trigger) const;
  void SaveLevelsWinShown(TriggerType trigger);

 private:
  void ReadConfig(const core::IConfigController& config);
  bool ConditionByTime() const;  // whether enough time has passed since the last popup

  CrossPromoDataSerializationController& _data;
  CrossPromoConfig _config;
  base::Scope _scope;
};

}  // namespace cross_promo
