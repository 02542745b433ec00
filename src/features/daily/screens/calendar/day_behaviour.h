// One cell of a month: its number, a ring while it is begun, and once it is solved a star, or in the other
// variant a picture of its level.
#pragma once

#include "engine/scene/layout.h"
#include "features/daily/rules/calendar_data.h"
#include "features/daily/screens/small_views.h"
#include "ui/controls/vard_button.h"
#include "ui/packs/picture_holder.h"
#include "ui/texts/localized_text.h"

namespace daily {

// As the theme has them at the moment of its making.
struct DailyChallengeCalendarDayColorConfig {
  static base::Colour Of(std::string_view key);

  base::Colour ColorProgressBarBackSelected = Of("calendar_day_progress_bar_back_selected");
  base::Colour ColorProgressBarBackDefault = Of("calendar_day_progress_bar_back_default");
  base::Colour ColorProgressBarSelected = Of("calendar_day_progress_bar_select");
  base::Colour ColorProgressBarDefault = Of("calendar_day_progress_bar_default");
  base::Colour ColorDaySelected = Of("text_calendar_day_selected");
  base::Colour ColorDayLocked = Of("text_calendar_day_locked");
  base::Colour ColorDayUnlocked = Of("text_calendar_day_unlocked");
  base::Colour ColorCalendarBackground = Of("back_calendar_month");
};

class DailyChallengeCalendarDayAbstractBehaviour : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // button, group, number, ring (a template)

  void SetData(const DailyChallengeCalendarDayData& data, base::DateTime today,
               const DailyChallengeCalendarDayColorConfig& colours);
  const DailyChallengeCalendarDayData& Data() const { return _data; }
  ui::VardButton& Button() const { return *_button; }
  bool CanBeSelected() const { return _data.IsDay() && !_isLocked && !_isSelected; }
  bool IsSelected() const { return _isSelected; }
  void SetSelected(bool isSelected);

  // Whether the marker of the selection lies behind it; else it is a frame in front.
  virtual bool UseDefaultSelection() const { return true; }
  base::Signal<> SelectionLookChanged;
  virtual void ShowWinAnimation(float duration) = 0;

 protected:
  virtual void ShowMark(bool isDone) = 0;
  const DailyChallengeCalendarDayColorConfig& Colours() const { return *_colours; }

 private:
  void UpdateState();

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<ui::LocalizedText> _number;
  engine::Template _ringTemplate;

  DailyChallengeCalendarDayData _data;
  const DailyChallengeCalendarDayColorConfig* _colours = nullptr;  // the month's
  bool _isSelected = false;
  bool _isLocked = false;
  base::Ref<DailyChallengeProgressRing> _ring;
};

class DailyChallengeCalendarDayStarBehaviour final : public DailyChallengeCalendarDayAbstractBehaviour {
 public:
  void Describe(engine::Fields& fields) override;  // and: disc, shine (a template)
  void ShowWinAnimation(float duration) override;

 private:
  void ShowMark(bool isDone) override { _disc->SetActive(isDone); }

  base::Ref<engine::Node> _disc;
  engine::Template _shine;
};

class DailyChallengeCalendarDayImageBehaviour final : public DailyChallengeCalendarDayAbstractBehaviour {
 public:
  void Describe(engine::Fields& fields) override;  // and: preview, centre
  void OnCreate() override;
  bool UseDefaultSelection() const override {
    return _preview->GetState() != ui::PictureHolder::State::Shown;
  }
  void ShowWinAnimation(float duration) override;

 private:
  void ShowMark(bool isDone) override;

  base::Ref<ui::PictureHolder> _preview;
  base::Ref<engine::Image> _centre;
  base::DateTime _previewDate;
};

// Lets the tween run there and back.
engine::Tween Pulse(engine::Tween tween);

}  // namespace daily
