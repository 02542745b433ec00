// The base of nearly all views of the game: it follows the theme, knows the language, and its buttons click.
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
//     View().OnClick(View().resume, [this] { Manager().Back(); });     // ends with the window's input
//   }
//
// Colours that a layout takes from the theme follow by themselves; OnThemeChanged is for those that code
// sets.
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

  // With the click sound. A button that the layout leaves out is no error.
  void OnClick(const base::Ref<VardButton>& button, Action onClick) {
    _clicks.Add(button, std::move(onClick));
  }
  // Anything else that ends when the window no longer takes input.
  void WhileOpen(base::Subscription subscription) { _clicks.Add(std::move(subscription)); }

 protected:
  // During Init, and with every new theme until the view is destroyed, also while it is hidden.
  virtual void OnThemeChanged(const Palette& /*palette*/) {}
  virtual void Dispose() {}

  // Joins Arabic letters in texts that code puts together; a LocalizedText does so by itself.
  std::string ArabicFix(std::string text) const;

 private:
  bool _followsTheme = false;
  Clicks _clicks;
};

}  // namespace ui
