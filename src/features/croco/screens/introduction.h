// A popup in the menu that introduces the croco quest. Each player sees it only once.
#pragma once

#include "menu/popups/main_screen_popups.h"
#include "ui/popups/card_popup.h"

namespace events {
class CrocoQuestCacheController;
class EventsPublicApi;
}  // namespace events
namespace ui {
class Countdown;
}

namespace croco {

struct CrocoQuestPopupConfig {
  std::uint32_t TimeLimit = 0;  // end of the quest, in seconds since 1970 (local time)
  std::uint32_t EventId = 0;
};

class CrocoQuestPopupController final : public ui::CardPopup, public ui::IOpen<CrocoQuestPopupConfig> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: close, timer, and those of CardPopup
  void Open(CrocoQuestPopupConfig config) override;
  bool OnBackKey() override {
    CloseAndReport("close");
    return true;
  }

 private:
  void OnSubscribe() override;
  void OnButtonClicked() override;
  void CloseAndReport(std::string_view analyticsAction);

  base::Ref<ui::VardButton> _closeButton;
  base::Ref<ui::Countdown> _timer;
  std::shared_ptr<bool> _wantsToPlay = std::make_shared<bool>();  // read after the window has closed
};

class CrocoQuestMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  CrocoQuestMainScreenPopup(ui::WindowsManager& windows, events::EventsPublicApi& api,
                            events::CrocoQuestCacheController& cache);
  ~CrocoQuestMainScreenPopup() override { _showRequest.Stop(); }
  menu::PopupPriority Priority() const override { return menu::PopupPriority::CrocoQuest; }
  bool TryShow() override;

 private:
  ui::WindowsManager& _windows;
  events::EventsPublicApi& _api;
  events::CrocoQuestCacheController& _cache;
  engine::RoutineHandle _showRequest;
  base::Scope _scope;
};

}  // namespace croco
