// A cell of a killer board: it has its part of the cage's outline, the sum if it is the first one, and in
// some themes the colour of its cage.
#pragma once

#include "game/screen/board/cell.h"
#include "game/screen/board/variants/cage_line.h"
#include "ui/themes/palette.h"

namespace game {

class KillerCell final : public Cell {
 public:
  // cage, sum, tinySum (of a cage of one cell), duplicateSign
  void Describe(engine::Fields& fields) override;

  // `sum` is 0 for all cells of a cage but the first.
  void ShowCage(std::optional<CageOutline> outline, std::vector<int> innerCorners, int sum);
  CageLine& GroupItem() const { return *_groupItem; }
  // Numbered from 1; 0 as long as it is not painted.
  int GroupColorIndex() const { return _groupColorIndex; }
  void SetGroupColorIndex(int index);

  void HideCell() override;
  void ShowCell() override;

 protected:
  void OnModifierUpdate() override;
  base::Colour FlashColour() const override;

 private:
  void ShowGroup(bool isVisible);
  base::Colour GroupColour(ui::PaletteColors colour) const;

  base::Ref<CageLine> _groupItem;
  engine::Template _sumTemplate;
  engine::Template _tinySumTemplate;
  base::Ref<engine::Text> _sum;
  base::Ref<engine::Image> _duplicateSign;
  int _groupColorIndex = 0;
};

}  // namespace game
