#include "features/cross_promo/rules/cross_promo_controller.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "base/terms/window_ids.h"
#include "base/time_utils.h"
#include "core/reports/config_errors.h"
#include "features/cross_promo/rules/cross_promo_analytics.h"

namespace cross_promo {

using base::WindowsId;

namespace {
// Keys under which earlier versions stored data about promoting another app. CrossPromoConfigKey is only used
// in error reports, as the name of the configuration.
struct CrossPromoConstants {
  static constexpr std::string_view CrossPromoConfigKey = "internal_promo";
  static constexpr std::string_view CrossPromoLastShow = "cross_promo_last_show";
  static constexpr std::string_view CrossPromoLevelsWin = "cross_promo_levels_win";
  static constexpr std::string_view CrossPromoLevelsWinDone = "cross_promo_levels_win_done";
  static constexpr std::string_view CrossPromoBrambleWin = "cross_promo_bramble_win";
  static constexpr std::string_view CrossPromoBrambleWinDone = "cross_promo_bramble_win_done";
  // Currently unused:
  static constexpr std::string_view Tag = "[Cross Promo Bramble]";
};

using Keys = CrossPromoConstants;

struct WinTrigger {
  int CrossPromoData::*count;
  bool CrossPromoData::*isDone;
  int threshold;  // the popup can only appear at exactly this number of wins
};

WinTrigger GetWinTrigger(CrossPromoController::TriggerType trigger) {
  if (trigger == CrossPromoController::TriggerType::LevelsWin)
    return {&CrossPromoData::LevelsWin, &CrossPromoData::LevelsWinDone, 3};
  return {&CrossPromoData::BrambleWin, &CrossPromoData::BrambleWinDone, 1};
}

constexpr std::array LevelScreens{WindowsId::WinWindow, WindowsId::LiveOpsScreen, WindowsId::EventsCoreScreen,
                                  WindowsId::DcWinScreen, WindowsId::GameWindow};

std::int64_t GetUtcTicks() {
  return base::Runtime::Current().clock->UtcNow().Ticks();
}
}  // namespace

CrossPromoDataSerializationController::CrossPromoDataSerializationController(
    base::Path file, const core::IDataProvider& preferences)
    : SaveFile(std::move(file)) {
  ImportOldValues([&](CrossPromoData& data) {
    data.LastShow = preferences.GetValue<std::string>(Keys::CrossPromoLastShow);
    data.LevelsWin = preferences.GetValue(Keys::CrossPromoLevelsWin, 0);
    data.LevelsWinDone = preferences.GetValue(Keys::CrossPromoLevelsWinDone, false);
    data.BrambleWin = preferences.GetValue(Keys::CrossPromoBrambleWin, 0);
    data.BrambleWinDone = preferences.GetValue(Keys::CrossPromoBrambleWinDone, false);
  });
}

CrossPromoController::CrossPromoController(core::IConfigController& config,
                                           CrossPromoDataSerializationController& data)
    : _data(data) {
  ReadConfig(config);
  _scope.Listen(config.ConfigUpdated, [this, &config] { ReadConfig(config); });
}

void CrossPromoController::ReadConfig(const core::IConfigController& config) {
  const CrossPromoConfig defaults;
  _config = {
      config.GetConfigValue(base::ExtendedParams::CrossPromoEnabled, defaults.Enabled),
      config.GetConfigValue(base::ExtendedParams::CrossPromoIntervalSeconds, defaults.IntervalSeconds)};
  if (_config.IsConfigValid()) return;
  _config = defaults;
  core::ReportConfigError(Keys::CrossPromoConfigKey);
}

void CrossPromoController::SaveLevelsWin(TriggerType trigger, int count) {
  _data.Change([&](CrossPromoData& data) { data.*GetWinTrigger(trigger).count += count; });
}

bool CrossPromoController::TryUseWinTrigger(TriggerType trigger) {
  if (!NeedCrossPromoShowWin(trigger)) return false;
  SaveLevelsWinShown(trigger);
  OnShow();
  return true;
}

void CrossPromoController::SaveLevelsWinShown(TriggerType trigger) {
  _data.Change([&](CrossPromoData& data) { data.*GetWinTrigger(trigger).isDone = true; });
}

void CrossPromoController::OnShow() {
  _data.Change([](CrossPromoData& data) { data.LastShow = std::to_string(GetUtcTicks()); });
  CrossPromoAnalytics::SendCrossPromoPopupShow();
}

bool CrossPromoController::ConditionByTime() const {
  const auto lastShowTime = base::ParseTicks(_data.Get().LastShow, base::DateKind::Utc);
  return !lastShowTime ||
         (GetUtcTicks() - lastShowTime->Ticks()) / base::TimeSpan::PerSecond >= _config.IntervalSeconds;
}

bool CrossPromoController::NeedCrossPromoShowMain(std::string_view previousScreenId) const {
  return _config.IsEnabled() && std::ranges::count(LevelScreens, previousScreenId) > 0 && ConditionByTime();
}

bool CrossPromoController::NeedCrossPromoShowWin(TriggerType trigger) const {
  const auto [count, isDone, threshold] = GetWinTrigger(trigger);
  return _config.IsEnabled() && !(_data.Get().*isDone) && _data.Get().*count == threshold &&
         ConditionByTime();
}

}  // namespace cross_promo
