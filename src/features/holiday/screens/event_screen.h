// The holiday event's screen: the decorated scene, the row of stages, and a button that starts the next
// level.
#pragma once

#include <memory>

#include "base/terms/window_ids.h"
#include "features/events/chains/chain_records.h"
#include "features/events/screens/event_screen.h"
#include "features/events/screens/event_text.h"
#include "features/events/screens/themed_states_button.h"
#include "features/holiday/screens/appear_animation.h"
#include "features/holiday/screens/reveal.h"
#include "features/holiday/screens/tutorial_hand.h"

namespace holiday {

struct EventPreparationData;

struct EventPreparationScreenUiSettings {
  std::shared_ptr<PreparationEvent> Event;
  const EventPreparationData* Data = nullptr;  // belongs to `Event`
  std::string Placement;
  bool ReturnToWinScreen = false;
};

class EventPreparationScreenController final : public events::EventScreen,
                                               public ui::IOpen<EventPreparationScreenUiSettings> {
 public:
  // Fields, in addition to those of the base class: field, items, particles, panel, flight, title,
  // titleCompleted, timer, back, help, action, actionText, hand, appear.
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return std::string(base::WindowsId::PreparationEventScreen); }
  ui::StatusBarRules GetStatusBarRules() const override {
    return {.darkBackground = ui::StatusBarRules::DarkBackground::ForNextWindow};
  }
  void Open(EventPreparationScreenUiSettings settings) override;

 private:
  const events::EventInstance* FindEvent() const override;
  void ShowEvent() override;
  void HideEvent() override;
  void OnReady() override { Start(StartWhenSceneIsReady()); }
  void OnUnsubscribe() override;
  void OnBackButton() override;

  PreparationEvent& Event() const { return *_settings.Event; }
  void Configure();
  void InitLevelsPanel();
  void PrepareScrollFromPreviousStage();
  engine::Routine StartWhenSceneIsReady();
  void StartAnimation();
  void OnRevealed();
  void SetButtonsInteractable(bool isInteractable);
  void OnStateChanged(events::ChainState state);

  void OnInfoButton();
  void OnActionButton();
  void ReportAction(std::string_view action) const;

  RevealParts _parts;
  base::Ref<engine::Node> _title;
  base::Ref<engine::Node> _titleCompleted;
  base::Ref<ui::Countdown> _timer;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<events::CommonEventsThemedStatesButton> _helpButton;
  base::Ref<events::CommonEventsThemedStatesButton> _actionButton;
  base::Ref<events::CommonEventsLocalizedText> _actionText;
  base::Ref<EventPreparationTutorialHand> _tutorialHand;
  base::Ref<EventPreparationScreenAppearAnimation> _appearAnimation;

  EventPreparationScreenUiSettings _settings;
  bool _isCompletedState = false;
  engine::RoutineHandle _sceneLoading;
  std::unique_ptr<Reveal> _reveal;
  base::Subscription _stateSubscription;
  base::Scope _clickSubscriptions;
};

}  // namespace holiday
