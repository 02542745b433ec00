// A popup that shows how long the player must wait before trying the croco quest again. It stays open when
// the wait is over.
#pragma once

#include "features/croco/screens/quest_timer.h"
#include "ui/popups/card_popup.h"

namespace engine {
class Image;
}

namespace croco {

struct CrocoQuestPausePopupSettings {
  std::shared_ptr<CrocoQuestEvent> Ev;
  std::string Placement;
  ui::CardPopupSettings Card;
};

class CrocoQuestPausePopupVc final : public ui::CardPopup, public ui::IOpen<CrocoQuestPausePopupSettings> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: picture, timer, and those of CardPopup
  void Open(CrocoQuestPausePopupSettings settings) override;

 private:
  void OnButtonClicked() override;

  base::Ref<engine::Image> _content;
  base::Ref<CrocoQuestTimer> _timer;
  std::shared_ptr<CrocoQuestEvent> _event;
};

}  // namespace croco
