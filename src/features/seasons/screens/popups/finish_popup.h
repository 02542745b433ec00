// Announces on the main menu that an event is over. The next one can start when the popup is closed.
#pragma once

#include "features/seasons/wire/terms.h"
#include "ui/popups/finish_popup.h"

namespace seasons {

enum class EventFinishStatus { All = 0, Partially = 1, Nothing = 2 };  // won, lost, missed

struct EventFinishedPopUpSettings {
  EventFinishStatus FinishStatus = EventFinishStatus::All;
  LiveOpsEventType EventType = LiveOpsEventType::map;
  ui::Action Callback;  // called after the event has been finished
};

// A record in the event's resource pack that lists the pictures for this popup:
//
//   <LiveOpsFinishPopupItems> <eventIcon template="./layouts/…"/> <medals …/>
struct LiveOpsFinishPopupItems {
  static constexpr std::string_view RecordName = "LiveOpsFinishPopupItems";
  struct ElementSetup {
    engine::Template Template;
    float OffsetBefore = 0;
    void Describe(engine::Fields& fields);  // Fields: template, offsetBefore
  };
  ElementSetup EventIcon;
  ElementSetup Medals;

  void Describe(engine::Fields& fields);
  const ElementSetup& GetTemplateAndOffset(EventFinishStatus status, LiveOpsEventType type) const;
};

class EventFinishedPopUpVc final : public ui::FinishPopup, public ui::IOpen<EventFinishedPopUpSettings> {
 public:
  void Open(EventFinishedPopUpSettings settings) override;
  ui::StatusBarRules GetStatusBarRules() const override { return {.restoresStyleOnClose = true}; }

 private:
  void ClosePopUp() override;
};

}  // namespace seasons
