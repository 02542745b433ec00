/*
 * Registers the screen classes of the holiday event by name and adds the event's controller to the
 * events framework. Bind() passes through a series of early exits, so the controller exists only
 * for players who meet each condition. The settings built here decide which game modes the
 * controller later counts.
 */
#include "features/holiday/feature.h"

#include "core/settings/config_controller.h"
#include "features/holiday/preparation_controller.h"
#include "features/holiday/screens/event_screen.h"
#include "features/holiday/screens/gift_flight.h"
#include "features/holiday/screens/win_widget.h"
#include "platform/services/app_specific_ab_test_controller.h"

namespace holiday {

void RegisterTypes(engine::Types& types) {
  types.Add<EventPreparationScreenController, ui::AbstractWindowViewController>(
      "EventPreparationScreenController");
  types.Add<EventPreparationScreenAppearAnimation>("EventPreparationScreenAppearAnimation");
  types.Add<EventPreparationTutorialHand>("EventPreparationTutorialHand");
  types.Add<EventPreparationField>("EventPreparationField");
  types.Add<EventPreparationItem>("EventPreparationItem");
  types.Add<EventPreparationItemsContainer>("EventPreparationItemsContainer");
  types.Add<EventPreparationComplexParticleSystem, ui::ParticleEffect>(
      "EventPreparationComplexParticleSystem");
  types.Add<EventPreparationParticleSystemsContainer>("EventPreparationParticleSystemsContainer");
  types.Add<EventPreparationLevelsPanel>("EventPreparationLevelsPanel");
  types.Add<EventPreparationLevelItem>("EventPreparationLevelItem");
  types.Add<EventPreparationGiftBoxAnimation>("EventPreparationGiftBoxAnimation");
  types.Add<EventPreparationWidget>("EventPreparationWidget");
  types.Add<EventPreparationWidgetProgress>("EventPreparationWidgetProgress");
}

void Bind(core::Binding& project) {
  auto* events = project.GetInstance<events::EventsController>();
  const auto& abTests = project.Get<platform::AppSpecificAbTestController>();
  // Without an events framework there is nothing to attach to, so the feature stays off.
  if (!events) return;
  // Only new users outside the math puzzle test get the event.
  const bool isExcludedByTests = abTests.IsMathPuzzleEnabled() || !abTests.IsNewUser();
  if (isExcludedByTests) return;
  // The fallback of 1 keeps the event on if the config has no such key. Only a value of exactly 0
  // turns it off.
  const bool isDisabledRemotely =
      project.Get<core::IConfigController>().GetConfigValue("holiday_preparations_enable", 1) == 0;
  if (isDisabledRemotely) return;
  using enum base::GameType;
  const PreparationSettings settings{.CountedGameModes = {Default, LiveOps, EventsLimited, MathPuzzle}};
  // The framework takes ownership of the controller, which receives a reference back to it.
  events->Add(std::make_unique<EventPreparationController>(*events, settings));
}

}  // namespace holiday
