// A cell with one award in the gallery. Shows a placeholder until the award's picture is available.
#pragma once

#include "engine/draw/material.h"
#include "engine/scene/layout.h"
#include "engine/text/text.h"
#include "features/awards/screens/awards_gallery.h"
#include "ui/controls/picture_holder.h"
#include "ui/controls/vard_button.h"

namespace awards {

class AwardCell : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: picture, placeholder, details, title, status
  void OnCreate() override;
  void Deactivate();  // hides the cell and releases its picture

 protected:
  void Show(const AbstractAwardModel& award, const std::string& title, const std::string& status);

  const AwardsGallery* const _gallery = AwardsGallery::Instance();
  base::Ref<ui::PictureHolder> _picture;
  base::Ref<engine::Text> _status;
  std::uint32_t _awardId = 0;

 private:
  void OnPictureChanged(ui::PictureHolder::State state);

  base::Ref<engine::Node> _placeholder;
  base::Ref<engine::Node> _details;  // shown together with the picture
  base::Ref<engine::Text> _title;
};

// The cup for one month of daily challenges. Until the player has won it, its colours are pale, and it has a
// progress bar. Tapping a cup opens its month in the calendar.
class ChallengeCellView final : public AwardCell {
 public:
  // Fields, in addition to those of the base class: spotlight, rim, button, mark, bar, line, minimalLine,
  // lockedColour, and inProgressAt and doneAt (positions of the status text).
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnFieldsChanged() override;
  void SetData(const AwardChallengeModel& cup);

 private:
  void ShowProgress(float progress);
  void OnAwardClick();

  base::Ref<engine::Node> _spotlight;  // shines on completed cups and on the cup of the current month
  base::Ref<engine::Image> _rimLight;  // a silhouette behind the cup, slightly higher
  base::Ref<ui::VardButton> _button;
  base::Ref<engine::Node> _completedMark;
  base::Ref<engine::Node> _progressBar;
  base::Ref<engine::Node> _progressFill;
  float _minimalFillWidth = 6;
  base::Colour _lockedColour;
  base::Vec2 _anchoredPosInProgress{0, -46};
  base::Vec2 _anchoredPosDone{0, -24};
  bool _isLocked = false;
  const std::shared_ptr<engine::Material> _lockedMaterial =
      std::make_shared<engine::Material>(engine::Material::Shader::Grey);
};

class EventCellView final : public AwardCell {
 public:
  void SetData(const AwardEventModel& medal);
};

// A row of cells. Cells in an incomplete row are as wide as those in a full one.
class AwardsRow final : public engine::Component {
 public:
  // Fields: cell (a template), cells (their parent), ornaments (parent of the ornaments for free places,
  // starting with the one for the last place)
  void Describe(engine::Fields& fields) override;
  void SetData(const std::vector<AwardChallengeModel>& cups, int countInRow);
  void SetData(const std::vector<AwardEventModel>& medals, int countInRow);
  void Release() { DeactivateFrom(0); }

 private:
  template <class CupOrMedalCell, class Model>
  void FillCells(const std::vector<Model>& awards, int countInRow);
  void ShowOrnaments(int countInRow, int freePlaces);
  void DeactivateFrom(std::size_t first);

  engine::Template _cellTemplate;
  base::Ref<engine::Node> _contentParent;
  base::Ref<engine::Node> _ornaments;
  std::vector<base::Ref<AwardCell>> _cells;
};

}  // namespace awards
