// Says for a second that an advertisement is coming. Nothing closes it earlier.
#pragma once

#include "engine/scene/fields.h"
#include "ui/views/base_window_view.h"
#include "ui/windows/window_controller.h"

namespace ui {

struct AdWarningWindowSettings {
  Action Callback;  // when the warning has ended and the screen is covered
};

class AdWarningWindowView final : public BaseWindowView {
 public:
  void Describe(engine::Fields& fields) override;  // loader, loaderSpeed
  void OnUpdate() override;
  float Direction = 1;  // −1 in a mirrored window

 private:
  base::Ref<engine::Node> _loaderRect;
  float _loaderSpeed = -9;  // degrees a second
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
