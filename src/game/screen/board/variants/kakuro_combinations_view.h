// The line below a kakuro board: "Row" and "Column", each with the sets of digits that fit its run. It
// vanishes while the game is paused.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"
#include "game/core/variants/kakuro_runs.h"

namespace game {

class KakuroCombinationsView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // group, row, column, fontSizes (smallest and largest)
  void OnStart() override;

  void Show(const KakuroCombinations& combinations);
  void SetCombinations(std::string rowValuesText, std::string colValuesText);

 private:
  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Ref<engine::Text> _rowText;
  base::Ref<engine::Text> _colText;
  base::Vec2 _fontSizes{8, 12};
  std::string _rowValuesText;
  std::string _colValuesText;
};

}  // namespace game
