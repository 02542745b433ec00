#include "features/rating/feature.h"

#include "features/rating/rate_us_controller.h"
#include "game/core/play/level_events_provider.h"
#include "platform/services/vard_utils.h"

namespace rating {

void RegisterTypes(engine::Types& types) {
  types.Add<RateUsWindowView, ui::BaseWindowView>("RateUsWindowView");
}

static void CountWinsAndLosses(core::Binding& project, RateUsLogicController& logicController) {
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished,
                 [&logicController](bool isWin, const auto&...) {
                   logicController.RegisterEvent(isWin ? RateEventType::Success : RateEventType::Failure);
                 });
}

static RateUsLocalizationFacade& BindTexts(core::Binding& project, RateUsLogicController& logicController) {
  using engine::LoadRecord;
  return project.Bind<RateUsLocalizationFacade>(
      RateUsLocalizationFacade::Services{.Engine = project.engine,
                                         .Store = project.Get<core::IDataProvider>(),
                                         .Remote = project.Get<core::IConfigController>(),
                                         .Resources = project.Get<content::ResourcesProvider>(),
                                         .Languages = project.Get<ui::ILanguageDetector>(),
                                         .GameTexts = project.Get<ui::LocalizationController>(),
                                         .GameFonts = project.Get<ui::FontsController>(),
                                         .Logic = logicController},
      LoadRecord<ui::FontsControllerSettings>(project.engine, "config/rating/fonts"),
      LoadRecord<ui::CultureInfoConfig>(project.engine, "config/separators"));
}

void Bind(core::Binding& project) {
  auto& nativeProvider = project.Bind<NativeRateUsProviderAndroid>(project.Get<platform::VardUtils>());
  auto& logicController = project.Bind<RateUsLogicController>(
      RateUsLogicController::Services{project.Get<core::IDataProvider>(),
                                      project.Get<core::IConfigController>(), nativeProvider},
      engine::LoadRecord<RateUsConfig>(project.engine, "config/rating/prompt"));
  CountWinsAndLosses(project, logicController);
  auto& localizationFacade = BindTexts(project, logicController);
  auto& ratingController = project.Bind<RateUsController>(RateUsController::Services{
      logicController, nativeProvider, localizationFacade, project.Bind<RateUsUiAdapter>()});
  project.services.BindExisting<menu::IRatingPrompt>(ratingController);
  project.Get<menu::WinScreenPopups>().Add(
      [&ratingController] { return std::make_unique<RateUsWinScreenPopup>(ratingController); });
}

}  // namespace rating
