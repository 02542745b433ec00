#include "features/seasons/screens/popups/finish_popup.h"

#include <array>

#include "engine/canvas/groups.h"
#include "engine/engine.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/screens/live_ops_localization.h"
#include "features/seasons/screens/popups/finish_pictures.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
struct FinishTexts {
  const char* screenId;
  PopupType type;
  LiveOpsLKeys title, message, button;
};
// Indexed by EventFinishStatus.
constexpr std::array FinishTextsByStatus{
    FinishTexts{"all_finished_event_popup", PopupType::g_event_win, LiveOpsLKeys::liveops_completed_title,
                LiveOpsLKeys::liveops_completed_text, LiveOpsLKeys::liveops_completed_button_ok},
    FinishTexts{"partially_finished_event_popup", PopupType::g_event_time_over,
                LiveOpsLKeys::liveops_end_nexttime_title, LiveOpsLKeys::liveops_end_nexttime_text2,
                LiveOpsLKeys::liveops_end_nexttime_button},
    FinishTexts{"nothing_finished_event_popup", PopupType::g_event_time_over,
                LiveOpsLKeys::liveops_end_nexttime_title, LiveOpsLKeys::liveops_end_nexttime_text2,
                LiveOpsLKeys::liveops_end_nexttime_button}};

ui::FinishPopupSettings CreateFinishPopup(const FinishTexts& texts, EventFinishStatus status) {
  using LiveOpsLocalization::GetTranslationWithFix;
  ui::FinishPopupSettings popup{
      .Card = {.ScreenId = texts.screenId, .Title = GetTranslationWithFix(texts.title)},
      .Text = GetTranslationWithFix(texts.message),
      .ButtonCaption = GetTranslationWithFix(texts.button)};
  const bool isEventWon = status == EventFinishStatus::All;
  if (!isEventWon) popup.TimerText = GetTranslationWithFix(LiveOpsLKeys::liveops_end_nexttime_text1);
  return popup;
}

void SetFinishContent(ui::FinishPopupSettings& popup, const std::shared_ptr<LiveOpsEvent>& event,
                      const EventFinishedPopUpSettings& settings) {
  const auto items = event->Assets().Load<LiveOpsFinishPopupItems>();
  if (!items) return;
  const auto& setup = items->GetTemplateAndOffset(settings.FinishStatus, settings.EventType);
  popup.Content = setup.Template;
  popup.FillContent = [event, topPadding = setup.OffsetBefore](engine::Node& content) {
    if (auto* column = content.Parent()->Get<engine::Column>()) {
      engine::LinearLayoutSettings columnSettings = column->Settings();
      columnSettings.padding.top = topPadding;
      column->SetSettings(columnSettings);
    }
    if (auto* layout = content.Get<LiveOpsFinishLayoutBase>()) layout->Show(*event);
  };
}
}  // namespace

void LiveOpsFinishPopupItems::ElementSetup::Describe(engine::Fields& fields) {
  fields("template", Template);
  fields("offsetBefore", OffsetBefore);
}

void LiveOpsFinishPopupItems::Describe(engine::Fields& fields) {
  fields("eventIcon", EventIcon);
  fields("medals", Medals);
}

auto LiveOpsFinishPopupItems::GetTemplateAndOffset(EventFinishStatus status, LiveOpsEventType type) const
    -> const ElementSetup& {
  const bool isPostcardEventWon = status == EventFinishStatus::All && type == LiveOpsEventType::postcard;
  return isPostcardEventWon ? Medals : EventIcon;
}

// --- the popup

void EventFinishedPopUpVc::Open(EventFinishedPopUpSettings settings) {
  const FinishTexts& texts = FinishTextsByStatus.at(static_cast<std::size_t>(settings.FinishStatus));
  const base::Ref controller(LiveOpsController::Instance());
  const EventTag tag = controller->CurrentTag();
  LiveOpsAnalytics::ReportPopupOpened(tag, texts.type, OpenPlacement::g_startscreen);

  ui::FinishPopupSettings popup = CreateFinishPopup(texts, settings.FinishStatus);
  if (const auto event = controller->CurrentEvent()) SetFinishContent(popup, event, settings);
  popup.OnButton = [tag, type = texts.type] {
    LiveOpsAnalytics::ReportPopupClosed(tag, type, CloseAction::ok);
  };
  popup.Card.ClickSound = [controller] { controller->PlaySound(SoundPlacement::ButtonClick); };
  // Finishing the event destroys this window, so the callback must not use it.
  const auto finishEvent = [&engine = engine(), controller, id = tag.Id,
                            callback = std::move(settings.Callback)] {
    if (!controller || engine.IsQuitting()) return;
    controller->SetEventFinished(id);
    ui::Run(callback);
  };
  popup.Card.OnClosed = finishEvent;
  OpenFinish(std::move(popup));
}

void EventFinishedPopUpVc::ClosePopUp() {
  constexpr bool opensPreviousWindow = false;
  Manager().Close<EventFinishedPopUpVc>(opensPreviousWindow);
}

}  // namespace seasons
