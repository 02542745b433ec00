// The base class of PagedPopup and FinishPopup: a popup with a title and a button.
#pragma once

#include <optional>
#include <string>

#include "ui/controls/clicks.h"
#include "ui/windows/window_view_controller.h"

namespace ui {

class LocalizedText;

// All actions are optional.
struct CardPopupSettings {
  std::string ScreenId;
  std::string Title;                // prepared with ToDisplayText; if empty, the title stays as it is
  Action OnOpen;                    // called before the popup is shown
  Action ClickSound;                // by default the click sound of all buttons
  Action Close;                     // closes the popup instead of WindowsManager::Back
  Action OnClosed;                  // called once after closing; may open another window
  std::optional<int> SortingOrder;  // drawing order of the popup's node, by default 0
  bool IsAnimated = true;
};

class CardPopup : public AbstractWindowViewController {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: title (optional), button, caption
  std::string ScreenId() const override { return _cardSettings.ScreenId; }
  void Show(bool playAnimation, Action onComplete) override;
  void Hide(bool beforePopup, bool playAnimation, Action onComplete) override;
  // By default, the back key does the same as the button.
  bool OnBackKey() override {
    OnButtonClicked();
    return true;
  }

 protected:
  void OpenCard(CardPopupSettings settings);
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }

  virtual void OnButtonClicked() = 0;
  virtual void RequestButtonSound();
  virtual void ClosePopUp();

  // `displayText` must already have been prepared with ToDisplayText. Does nothing if it is empty.
  static void SetTextIfNotEmpty(const base::Ref<LocalizedText>& text, const std::string& displayText);
  const base::Ref<LocalizedText>& Title() const { return _title; }
  const base::Ref<LocalizedText>& Caption() const { return _caption; }
  Clicks _clicks;  // cleared when the window stops accepting input

 private:
  base::Ref<LocalizedText> _title;
  base::Ref<VardButton> _button;
  base::Ref<LocalizedText> _caption;
  CardPopupSettings _cardSettings;
};

}  // namespace ui
