// The alert: a title, a text and one or two buttons over the dimmed screen. It does nothing by itself: what
// the buttons and the back key do is in its data, and that also closes it.
//
//   manager.Open<VardPopupController>(
//       VardPopupData{.TitleKey = "no_connection_title",
//                     .TextKey = "no_connection_text",
//                     .ScreenId = "no_internet_popup",
//                     .Button1Data = {"common_ok", [&] { manager.Back(); }}},
//       /*isPopup*/ true);
#pragma once

#include <optional>

#include "engine/scene/fields.h"
#include "ui/controls/clicks.h"
#include "ui/windows/window_controller.h"

namespace engine {
class Image;
class LayoutElement;
class OpacityGroup;
class SizeFitter;
}  // namespace engine

namespace ui {

class LocalizedText;

struct VardPopupButtonData {
  std::string ButtonTextKey;
  Action ButtonClick;
};

struct VardPopupData {
  std::string TitleKey;
  std::string TextKey;  // may be empty
  std::string ScreenId;
  VardPopupButtonData Button1Data;
  std::optional<VardPopupButtonData> Button2Data;
  std::optional<int> SortingOrder;  // where it lies among all windows, if not above those of its manager
  Action BackButtonClick;           // none: what the first button does
  Action OnOpen;                    // before it is shown
};

class VardPopupView final : public AbstractWindowView {
 public:
  // title, text, button1, button1Text, button2, button2Text, card (with a LayoutElement and a SizeFitter)
  void Describe(engine::Fields& fields) override;
  using AbstractWindowView::Show;
  void Show(const VardPopupData& data, bool playAnimation, Action onComplete);
  void OnSubscribe(const VardPopupData& data);

 protected:
  void OnUnsubscribe() override { _clicks.Clear(); }
  void ShowLogic(Action onComplete) override;

 private:
  base::Ref<LocalizedText> _title;
  base::Ref<LocalizedText> _text;
  base::Ref<VardButton> _button1;
  base::Ref<LocalizedText> _button1Text;
  base::Ref<VardButton> _button2;
  base::Ref<LocalizedText> _button2Text;
  base::Ref<engine::Node> _card;
  Clicks _clicks;
};

class VardPopupController final : public AbstractWindowController<VardPopupView>,
                                  public IOpen<VardPopupData> {
 public:
  std::string ScreenId() const override { return _data ? _data->ScreenId : ""; }
  void Open(VardPopupData data) override;
  bool OnBackKey() override;

 protected:
  void OnSubscribe() override;
  void OnShow(bool playAnimation, Action onComplete) override;

 private:
  std::optional<VardPopupData> _data;  // until the next is opened: one that was covered comes back
};

// On the popup's node beside its view: the card grows past its size and settles, and shrinks away.
class VardPopupAnimation final : public engine::Component, public IShowAnimation, public IHideAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // back (dims the screen), content (the card)
  void PlayShow(Action showLogic, Action onComplete) override;
  void PlayHide(Action hideLogic, Action onComplete) override;

 private:
  base::Ref<engine::Image> _back;
  base::Ref<engine::OpacityGroup> _content;
};

}  // namespace ui
