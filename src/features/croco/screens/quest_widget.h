// The croco quest's widget on the win screen. It shows the progress, the wait for the next try, or the
// completed quest.
#pragma once

#include "features/croco/quest_progress.h"
#include "features/croco/screens/quest_timer.h"
#include "features/events/screens/win_screen_widget.h"
#include "ui/controls/clicks.h"

namespace engine {
class Text;
}

namespace croco {

class CrocoQuestWinScreenWidget final : public events::EventWinScreenWidgetBase {
 public:
  // Fields: group, card, button, title, timer, active, pause, completed, count, and fill (its width within
  // its parent shows the progress).
  void Describe(engine::Fields& fields) override;
  engine::OpacityGroup& Group() const override { return *_group; }
  engine::Node& ContentParent() const override { return *_card; }

  void Initialize(const std::any& data) override;
  void Subscribe() override;
  void Unsubscribe() override { _clicks.Clear(); }
  void Show() override;
  void Hide() override;
  void OnDestroy() override { _shownSubscriptions.Clear(); }
  void LaunchAnimation(ui::Action onComplete) override;

 private:
  CrocoQuestEvent& Quest() const;
  void UpdateState();
  void SetBarProgress(float levelsWon);
  void SetLevelText(std::uint32_t levelsWon);
  void AppendCompletedAnimation();
  void OnEventTerminated();
  void OnButtonClickOpen();

  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Node> _card;
  base::Ref<ui::VardButton> _button;
  base::Ref<engine::Text> _title;
  base::Ref<CrocoQuestTimer> _timer;
  base::Ref<engine::OpacityGroup> _activeState;
  base::Ref<engine::Node> _pauseState;
  base::Ref<engine::OpacityGroup> _completedState;
  base::Ref<engine::Node> _fill;
  base::Ref<engine::Text> _count;
  engine::Sequence _sequence;
  ui::Clicks _clicks;
  base::Scope _shownSubscriptions;
};

}  // namespace croco
