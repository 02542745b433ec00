// Warns the player for one second that an advertisement is about to start.
#pragma once

#include "engine/scene/fields.h"
#include "ui/windows/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace ui {

struct AdWarningWindowSettings {
  Action Callback;  // called after one second, when GlobalFade covers the screen
};

class AdWarningWindowView final : public BaseWindowView {
 public:
  // Fields: loader, loaderSpeed; plus those of BaseWindowView
  void Describe(engine::Fields& fields) override;
  void OnUpdate() override;
  float Direction = 1;  // −1 if the window is mirrored

 private:
  base::Ref<engine::Node> _loaderRect;
  float _loaderSpeed = -9;  // degrees per second
};

class AdWarningWindowController final : public AbstractWindowController<AdWarningWindowView>,
                                        public IOpen<AdWarningWindowSettings> {
 public:
  std::string ScreenId() const override;
  void Open(AdWarningWindowSettings settings) override;
  bool OnBackKey() override { return true; }

 protected:
  void OnSubscribe() override {}
  void OnUnload() override { _timer.Kill(); }

 private:
  engine::Tween _timer;
};

}  // namespace ui
