// The holiday event's widget for the win screen. It shows the progress towards the next gift. Currently
// unused.
#pragma once

#include "features/events/screens/win_screen_widget.h"
#include "features/holiday/rules/player_progress.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace ui {
class Countdown;
}

namespace holiday {

class PreparationEvent;

class EventPreparationWidgetProgress final : public engine::Component {
 public:
  // Fields: group, text, fill (anchored to the start of the bar).
  void Describe(engine::Fields& fields) override;

  void Configure(int levelsWon, int levelsTotal, std::string_view text);
  // Fills the bar up to `levelsWon`, and then changes the text.
  engine::Tween CreateFillingTween(int levelsWon, float duration, std::string text);
  engine::OpacityGroup& Group() const { return *_group; }

 private:
  float FractionOf(int levelsWon) const {
    return static_cast<float>(levelsWon) / static_cast<float>(_target);
  }
  void SetFraction(float fraction);

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Text> _text;
  base::Ref<engine::Node> _fill;
  int _target = 1;
};

class EventPreparationWidget final : public events::EventWinScreenWidgetBase {
 public:
  // Fields: group, card, title, timer, progress, gift, giftTarget, badge, button, completed, checkbox.
  void Describe(engine::Fields& fields) override;
  engine::OpacityGroup& Group() const override { return *_group; }
  engine::Node& ContentParent() const override { return *_card; }

  void Init() override;
  void Subscribe() override;
  void Unsubscribe() override { _clickSubscription.Clear(); }
  void Show() override;
  void Hide() override;
  void LaunchAnimation(ui::Action onComplete) override;

 private:
  PreparationEvent& Event() const;
  void SetCompletedLook(bool isCompleted);
  void ShowStageProgress(const SegmentBalance& segment);
  // Reads what to show, and updates the event's flags so that each win is animated only once.
  void TakeNewProgress(const SegmentBalance& segment);
  void AppendGiftFlight();
  void AppendButtonPulse();
  void AnimateCompletion();
  void AnimateNextStage();
  void EndAnimation();
  std::string GetProgressText(int levelsWon, int levelsTotal) const;
  void OnClick();

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Node> _card;
  base::Ref<engine::Text> _title;
  base::Ref<ui::Countdown> _timer;
  base::Ref<EventPreparationWidgetProgress> _bar;
  base::Ref<engine::Image> _gift;
  base::Ref<engine::Node> _giftTarget;
  base::Ref<engine::Node> _badge;
  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _completed;
  base::Ref<engine::OpacityGroup> _checkbox;

  WidgetProgress _shownProgress;
  bool _isCompleted = false;
  engine::Sequence _sequence;
  base::Scope _clickSubscription;
};

}  // namespace holiday
