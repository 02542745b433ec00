// Says how long the wait for the next try still lasts. It stays when that is over.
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
  void Describe(engine::Fields& fields) override;  // and: picture, timer
  void Open(CrocoQuestPausePopupSettings settings) override;

 private:
  void OnButton() override;

  base::Ref<engine::Image> _content;
  base::Ref<CrocoQuestTimer> _timer;
  std::shared_ptr<CrocoQuestEvent> _event;
};

}  // namespace croco
