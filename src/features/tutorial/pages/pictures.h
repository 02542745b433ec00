// The parts of the pictures in a tutorial: grid lines, digits and cages.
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
  void Describe(engine::Fields& fields) override;  // Fields: cells (columns and rows), box, boldColor
  void BuildMesh(engine::Mesh& mesh) override;
  bool IsMeshOutdated() const override;

 private:
  enum class LineKind { Thin, Bold };
  void AddLines(engine::Mesh& mesh, LineKind kind) const;

  base::Vec2 _cellCount{9, 9};
  int _boxSize = 3;  // number of cells between two bold lines
  base::Colour _boldColour;
  float _worldScale = 0;  // when the mesh was built
};

class TutorialDigits final : public engine::Text {
 public:
  // Fields: rows (separated by spaces, "." is an empty cell)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

 private:
  std::string _rows;
};

class TutorialCages final : public engine::Component {
 public:
  // Fields:
  //   rows: separated by spaces, with a letter for each cage and "." for cells without a cage
  //   sums: in the alphabetical order of the cages
  //   cell: a template with a CageLine and a Text
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

 private:
  void AddCage(const std::vector<int>& cells, int sum, int columns, base::Vec2 cellSize);

  std::string _rows;
  std::string _sums;
  engine::Template _cellTemplate;
};

}  // namespace tutorial
