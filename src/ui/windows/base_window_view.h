// The base class of nearly all window views. It follows the theme and plays the click sound of buttons.
//
//   class PauseView final : public BaseWindowView {
//    public:
//     void Describe(engine::Fields& fields) override {
//       BaseWindowView::Describe(fields);
//       fields("resume", resume);
//     }
//     base::Ref<VardButton> resume;
//   };
//
//   void PauseController::OnSubscribe() {
//     View().OnClick(View().resume, [this] { Manager().Back(); });  // while the window accepts input
//   }
//
// Theme colours in layouts are updated automatically. Override OnThemeChanged for colours that are set by
// code.
#pragma once

#include "ui/controls/clicks.h"
#include "ui/windows/window_view.h"

namespace ui {

struct Palette;

class BaseWindowView : public AbstractWindowView {
 public:
  void Init() override;
  void OnDestroy() override;
  void Unsubscribe() override;

  // Plays the click sound and calls `onClick` when the player taps the button. Does nothing if the layout
  // omits the button.
  void OnClick(const base::Ref<VardButton>& button, Action onClick) {
    _clicks.Add(button, std::move(onClick));
  }
  // Keeps a subscription until the window stops accepting input.
  void KeepWhileOpen(base::Subscription subscription) { _clicks.Own(std::move(subscription)); }

 protected:
  // Called by Init and after each theme change, even while the view is hidden.
  virtual void OnThemeChanged(const Palette& /*palette*/) {}
  virtual void Dispose() {}

  // Calls ui::ToDisplayText. Currently unused.
  std::string ArabicFix(std::string text) const;

 private:
  bool _followsTheme = false;
  Clicks _clicks;
};

}  // namespace ui
