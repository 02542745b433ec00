// An alert with a title, a message and one or two buttons. The button actions must close it.
//
//   manager.Open<VardPopupController>(
//       VardPopupData{.TitleKey = "no_connection_title",
//                     .TextKey = "no_connection_text",
//                     .ScreenId = "no_internet_popup",
//                     .Button1Data = {"common_ok", [&] { manager.Back(); }}},
//       AsPopup);
#pragma once

#include <optional>

#include "engine/draw/image.h"
#include "engine/scene/fields.h"
#include "ui/controls/clicks.h"
#include "ui/windows/window_controller.h"

namespace ui {

class LocalizedText;

struct VardPopupButtonData {
  std::string ButtonTextKey;
  Action ButtonClick;
};

struct VardPopupData {
  std::string TitleKey;
  std::string TextKey;  // can be empty
  // Shown above the message; can be empty. The theme Black shows the picture with this name and "-night".
  std::string Picture;
  std::string Ground = "popups/ground-meadow";  // the landscape behind the buttons
  std::string Figures;                          // stand in the landscape above the buttons; can be empty
  std::string ScreenId;
  VardPopupButtonData Button1Data;
  std::optional<VardPopupButtonData> Button2Data;
  std::optional<int> SortingOrder;  // drawing order of the alert's node, by default 0
  Action BackButtonClick;           // defaults to the first button's action
  Action OnOpen;                    // called before the alert is shown
};

class VardPopupView final : public AbstractWindowView {
 public:
  // Fields: title, text, scene (the picture with the space around it), picture, ground (the landscape behind
  // the buttons), figures (in the landscape), figuresSpace (active if there are figures), button1,
  // button1Text, button2, button2Text, card (with a LayoutElement and a SizeFitter); plus those of
  // AbstractWindowView
  void Describe(engine::Fields& fields) override;
  using AbstractWindowView::Show;
  void Show(const VardPopupData& data, bool playAnimation, Action onComplete);
  void OnSubscribe(const VardPopupData& data);

 protected:
  void OnUnsubscribe() override { _clicks.Clear(); }
  void ShowLogic(Action onComplete) override;

 private:
  void ChooseCardWidth();

  base::Ref<LocalizedText> _title;
  base::Ref<LocalizedText> _text;
  base::Ref<engine::Node> _scene;
  base::Ref<engine::Image> _picture;
  base::Ref<engine::Image> _ground;
  base::Ref<engine::Image> _figures;
  base::Ref<engine::Node> _figuresSpace;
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
  // Kept while the alert is hidden, so that it can be shown again after another window has covered it.
  std::optional<VardPopupData> _data;
};

}  // namespace ui
