// What the pictures of the rules are made of: the lines, digits and cages of a small board, each of which
// fills its node.
//
//   <TutorialGrid cells="3 3" box="3" color="@Board_CellsColors_Lines"
//                 boldColor="@Board.CellsColors.Border"/>
//   <TutorialDigits rows="7.1 9.4 86." size="44"/>
//   <TutorialCages rows="AAB CCB" sums="9 12 8" cell="layouts/tutorial/cage_cell"/>
#pragma once

#include "engine/scene/layout.h"
#include "engine/text/text.h"

namespace tutorial {

class TutorialGrid final : public engine::Graphic {
 public:
  void Describe(engine::Fields& fields) override;  // cells (across and down), box, boldColor
  void BuildMesh(engine::Mesh& mesh) override;

 private:
  base::Vec2 _cells{9, 9};
  int _box = 3;  // cells from one bold line to the next
  base::Colour _boldColour;
};

class TutorialDigits final : public engine::Text {
 public:
  void Describe(engine::Fields& fields) override;  // rows (a word each; "." is an empty cell)
  void OnCreate() override;

 private:
  std::string _rows;
};

class TutorialCages final : public engine::Component {
 public:
  // rows (a word each, with a letter for each cage and "." outside them), sums (in the order of the letters),
  // cell (a template with a CageLine and a Text)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

 private:
  void AddCage(const std::vector<int>& cage, int sum, int columns, base::Vec2 cellSize);

  std::string _rows;
  std::string _sums;
  engine::Template _cellTemplate;
};

}  // namespace tutorial
