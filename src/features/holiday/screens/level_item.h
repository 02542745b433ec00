// One stage on the panel: done, locked, or a gift in a ring of progress.
#pragma once

#include <optional>

#include "engine/canvas/canvas.h"
#include "features/holiday/rules/standing.h"
#include "ui/controls/radial_progress_bar.h"

namespace engine {
class Text;
}

namespace holiday {

class EventPreparationLevelItem final : public engine::Component {
 public:
  // number, ring, gift; part (a list: state, group). A group is listed for each state that shows it.
  void Describe(engine::Fields& fields) override;
  void OnCreate() override { _ring->Setup(); }

  engine::Node& GiftBox() const { return *_gift; }
  void UpdateView(const EventPreparationLevelData& data);  // at once, but for the ring
  void UpdateViewWithAnimation(const EventPreparationLevelData& data, float duration);
  void SetRing(float progress) { _ring->SetProgress(progress); }
  void StopAnimation() { _change.Complete(); }

  void AppendProgressChange(engine::Sequence& sequence);  // of the ring, up to the data's
  engine::Tween GetShowGiftTween();

 private:
  struct Part {
    StageState state = StageState::Completed;
    base::Ref<engine::OpacityGroup> group;
    void Describe(engine::Fields& fields);
  };
  void Take(const EventPreparationLevelData& data);
  bool IsInLook(const Part& part) const;
  void ShowLook();

  base::Ref<engine::Text> _number;
  base::Ref<ui::RadialProgressBar> _ring;
  base::Ref<engine::Node> _gift;
  std::vector<Part> _parts;
  EventPreparationLevelData _data;
  engine::Sequence _change;
};

}  // namespace holiday
