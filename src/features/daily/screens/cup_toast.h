// Tells the player that a cup's picture can't be had: once for each cause while its window is shown, and only
// while that takes input.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/layout.h"
#include "features/daily/rules/analytics.h"
#include "ui/controls/timed_toast.h"
#include "ui/windows/window.h"

namespace daily {

class CupToast final : public engine::Component {
 public:
  // toast (a template), errorKey, offlineKey (the descriptions)
  void Describe(engine::Fields& fields) override;

  void OnWindowShown(const ui::IWindowController& window, ToastScreen screen);
  void OnWindowSubscribed(int framesToWait);  // for one that was asked for too early
  void OnWindowHidden();
  void OnOrientationChanged();
  void OnLanguageChanged();

  void Request(DailyChallengeToastType type);
  bool IsShown() const { return _message.IsShown(); }
  void Forbid() { _isAvailable = {}; }  // until the window is shown again

 private:
  ui::ToastControllerSettings GetToastSettings() const;

  engine::Template _template;
  std::string _errorKey;
  std::string _offlineKey;

  const ui::IWindowController* _window = nullptr;  // that it lies in
  ToastScreen _screen = ToastScreen::calendar;
  std::array<bool, 2> _isAvailable{};  // by type
  bool _isWanted = false;
  base::Ref<ui::ToastController> _toast;
  ui::TimedToast _message;
};

}  // namespace daily
