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

  void ShowLogic();
  void HideLogic();
  bool IsShown() const { return _isShown; }
  void UpdateLayout();  // shows or hides the row, depending on whether it is available

  void Select() { SetSelected(true); }
  void Deselect() { SetSelected(false); }
  bool IsSelected() const { return _isSelected; }
  void OnThemeChanged() { SetSelected(_isSelected); }

  virtual void PostUpdateLayout() {}  // called after UpdateLayout has been called for all rows
  virtual void Subscribe() {}
  virtual void Unsubscribe() {}

 protected:
  virtual void OnInitialize() {}
  virtual void ShowColours(bool /*isSelected*/) {}
  const MeWindowElementSettingsBase& Settings() const { return *_model->Settings; }

  MeWindowElementModel* _model = nullptr;

 private:
  void ConfigureHeight();
  void SetSelected(bool isSelected);

  bool _isShown = false;
  bool _isSelected = false;
};

class MeWindowControlEmptySpace final : public MeWindowControl {};

class MeWindowControlButton : public MeWindowControl {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, title, icon, plate, chevron
  void Subscribe() override;
  void Unsubscribe() override { _clickSubscription.Dispose(); }

 protected:
  void OnInitialize() override;
  void ShowColours(bool isSelected) override;

  base::Ref<ui::LocalizedText> _title;
  base::Ref<engine::Image> _iconBackground;

 private:
  void OnButtonClick();

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::Image> _icon;
  base::Ref<engine::Node> _chevron;
  base::Subscription _clickSubscription;
};

// A row that belongs to a group. The first and last rows of a group have round corners.
class MeWindowControlDefaultButton : public MeWindowControlButton {
 public:
  // Fields: background; plus those of the base class
  void Describe(engine::Fields& fields) override;
  void PostUpdateLayout() override;

 private:
  void ConfigureGroupBackground();

  base::Ref<ui::VardRoundedUiElement> _background;
};

class MeWindowControlBigButton final : public MeWindowControlButton {
 public:
  // Fields: subtitle; plus those of the base class
  void Describe(engine::Fields& fields) override;

 private:
  void OnInitialize() override;
  void ShowColours(bool isSelected) override;

  base::Ref<ui::LocalizedText> _subtitle;
};

}  // namespace me
