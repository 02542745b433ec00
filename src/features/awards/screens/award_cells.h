// One award in the gallery. Until its picture is there it shows placeholder shapes, which shimmer while it
// loads and stand still when it has failed.
#pragma once

#include "engine/scene/layout.h"
#include "engine/text/text.h"
#include "features/awards/wire/award_models.h"
#include "ui/controls/vard_button.h"
#include "ui/packs/picture_holder.h"

namespace awards {

class AwardCell : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // picture, placeholder, details, title, status
  void OnCreate() override;
  void Deactivate();  // gives its picture back

 protected:
  void Show(const AbstractAwardModel& award, const std::string& title, const std::string& status);

  base::Ref<ui::PictureHolder> _picture;
  base::Ref<engine::Text> _status;
  std::uint32_t _awardId = 0;

 private:
  void OnPictureChanged(ui::PictureHolder::State state);

  base::Ref<engine::Node> _placeholder;
  base::Ref<engine::Node> _details;  // all that comes with the picture
  base::Ref<engine::Text> _title;
};

// A month's cup, pale and with a bar while it is being filled. A tap opens that month of the calendar.
class ChallengeCellView final : public AwardCell {
 public:
  // and button, mark, bar, line, minimalLine, lockedColour, inProgressAt, doneAt (places of the status)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnFieldsChanged() override;
  void SetData(const AwardChallengeModel& cup);

 private:
  void ShowProgress(float progress);
  void OnAwardClick();

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::Node> _mark;
  base::Ref<engine::Node> _bar;
  base::Ref<engine::Node> _line;
  float _minimalLine = 6;
  base::Colour _lockedColour;
  base::Vec2 _anchoredPosInProgress{0, -46};
  base::Vec2 _anchoredPosDone{0, -24};
  bool _isCompleted = false;
};

class EventCellView final : public AwardCell {
 public:
  void SetData(const AwardEventModel& medal);
};

// A few cells side by side, each as wide as in a full row.
class AwardsRow final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // cell (a template), cells (where they stand)
  void SetData(const std::vector<AwardChallengeModel>& cups, int countInRow);
  void SetData(const std::vector<AwardEventModel>& medals, int countInRow);
  void Release() { DeactivateFrom(0); }

 private:
  template <class Cell, class Model>
  void Fill(const std::vector<Model>& awards, int countInRow);
  void DeactivateFrom(std::size_t first);

  engine::Template _cellTemplate;
  base::Ref<engine::Node> _contentParent;
  std::vector<base::Ref<AwardCell>> _cells;
};

}  // namespace awards
