// What the paged popup and the finish popup share: they are opened with values, and they tell a real close
// from being covered by another popup.
#pragma once

#include <optional>
#include <string>

#include "ui/controls/clicks.h"
#include "ui/windows/window_view_controller.h"

namespace ui {

class LocalizedText;

// Every action may be left out.
struct CardPopupSettings {
  std::string ScreenId;
  std::string Title;  // texts are given as they are shown; an empty one leaves that of the layout
  Action OnOpen;      // before it is shown
  Action ClickSound;  // none: that of all buttons
  Action Close;       // what the last press does; none: the manager goes back
  Action OnClosed;    // once, when it has gone and the manager may open the next window
  std::optional<int> SortingOrder;  // where it lies among all windows, if not above those of its manager
  bool IsAnimated = true;
};

class CardPopup : public AbstractWindowViewController {
 public:
  void Describe(engine::Fields& fields) override;  // and: title (may be left out), button, caption
  std::string ScreenId() const override { return _card.ScreenId; }
  void Show(bool playAnimation, Action onComplete) override;
  void Hide(bool beforePopup, bool playAnimation, Action onComplete) override;
  // What the button does, unless a card has another answer.
  bool OnBackKey() override { return OnButton(), true; }

 protected:
  void OpenCard(CardPopupSettings settings);
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }

  virtual void OnButton() = 0;
  virtual void RequestButtonSound();
  virtual void ClosePopUp();

  // Leaves the layout's text when `shown` is empty.
  static void SetShownText(const base::Ref<LocalizedText>& text, const std::string& shown);
  const base::Ref<LocalizedText>& Caption() const { return _caption; }
  Clicks _clicks;  // end with the window's input

 private:
  base::Ref<LocalizedText> _title;
  base::Ref<VardButton> _button;
  base::Ref<LocalizedText> _caption;
  CardPopupSettings _card;
};

}  // namespace ui
