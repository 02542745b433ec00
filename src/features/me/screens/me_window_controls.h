// The rows of the "Me" window: spaces, lines, small buttons and big buttons.
#pragma once

#include "engine/draw/image.h"
#include "features/me/rules/me_window_element.h"
#include "ui/controls/vard_button.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/texts/localized_text.h"

namespace me {

class MeWindowControl : public engine::Component {
 public:
  void Initialize(MeWindowElementModel& model);  // `model` must outlive this component
  bool IsShown() const { return _isShown; }

  virtual void Subscribe() {}
  virtual void Unsubscribe() {}
  virtual void ShowLogic();
  virtual void HideLogic();
  virtual void Select() {}
  virtual void Deselect() {}
  virtual void UpdateLayout();        // shows or hides the row, depending on whether it is available
  virtual void PostUpdateLayout() {}  // called after UpdateLayout has been called for all rows
  virtual void OnThemeChanged() {}

 protected:
  virtual void OnInitialize() {}
  const MeWindowElementSettingsBase& Settings() const { return *_model->Settings; }

  MeWindowElementModel* _model = nullptr;

 private:
  void ConfigureHeight();

  bool _isShown = false;
};

class MeWindowControlEmptySpace final : public MeWindowControl {};

class MeWindowControlButton : public MeWindowControl {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, title, icon, plate, chevron
  bool IsSelected() const { return _isSelected; }

  void Subscribe() override;
  void Unsubscribe() override { _clickSubscription.Dispose(); }
  void ShowLogic() override;
  void Select() override { SetSelected(true); }
  void Deselect() override { SetSelected(false); }
  void OnThemeChanged() override { SetSelected(_isSelected); }

 protected:
  void OnInitialize() override;

  base::Ref<ui::LocalizedText> _title;

 private:
  void OnButtonClick();
  void SetSelected(bool isSelected);

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::Image> _icon;
  base::Ref<engine::Image> _iconBackground;
  base::Ref<engine::Node> _chevron;
  base::Subscription _clickSubscription;
  bool _isSelected = false;
};

class MeWindowControlDefaultButton : public MeWindowControlButton {
 public:
  // Fields: background; plus those of the base class
  void Describe(engine::Fields& fields) override;
  void ShowLogic() override;
  void UpdateLayout() override;
  void PostUpdateLayout() override { ConfigureGroupBackground(); }

 private:
  void ConfigureGroupBackground();

  base::Ref<ui::VardRoundedUiElement> _background;
};

class MeWindowControlBigButton : public MeWindowControlButton {
 public:
  // Fields: subtitle; plus those of the base class
  void Describe(engine::Fields& fields) override;

 protected:
  void OnInitialize() override;

 private:
  base::Ref<ui::LocalizedText> _subtitle;
};

}  // namespace me
