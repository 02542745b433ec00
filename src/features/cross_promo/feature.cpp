#include "features/cross_promo/feature.h"

#include "features/cross_promo/screens/cross_promo_popups.h"
#include "features/cross_promo/screens/cross_promo_window.h"
#include "game/core/play/level_events_provider.h"
#include "platform/services/feature_config.h"

namespace cross_promo {

namespace {
void StartCountingWins(core::Binding& project, CrossPromoController& promo) {
  const auto countWin = [&promo](bool isWin, const game::ILevelMetaInfo* info, const game::LevelConfig& level,
                                 const game::LevelStatistics&) {
    using enum CrossPromoController::TriggerType;
    if (!isWin) return;
    promo.SaveLevelsWin(LevelsWin, 1);
    const base::GameType type = game::GameTypeOf(info);
    const bool isEventLevel = type == base::GameType::LiveOps || type == base::GameType::EventsLimited;
    const bool isKillerEventLevel = isEventLevel && level.Mode == base::GameMode::Killer;
    if (isKillerEventLevel) promo.SaveLevelsWin(BrambleWin, 1);
  };
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished, countWin);
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  types.Add<CrossPromoPopupView, ui::BaseWindowView>("CrossPromoPopupView");
}

void Bind(core::Binding& project) {
  auto& data = project.Bind<CrossPromoDataSerializationController>(project.SaveFile("cross_promo.dat"),
                                                                   project.Get<core::IDataProvider>());
  if (project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::CrossPromo)) return;
  auto& promo = project.services.BindWithImplementation<ICrossPromoController>(
      std::make_unique<CrossPromoController>(project.Get<core::IConfigController>(), data));
  StartCountingWins(project, promo);
  project.Get<menu::MainScreenPopups>().Add([&promo](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<CrossPromoMainScreenPopup>(promo, menu);
  });
  project.Get<menu::WinScreenPopups>().Add(
      [&promo] { return std::make_unique<CrossPromoWinScreenPopup>(promo); });
}

}  // namespace cross_promo
