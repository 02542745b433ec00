#include "features/tutorial/pages/pictures.h"

#include <algorithm>
#include <map>

#include "base/number_text.h"
#include "base/text.h"
#include "engine/scene/node.h"
#include "game/screen/board/variants/cage_line.h"

namespace tutorial {

namespace {
// In world units. The screen is 10 units high.
constexpr float ThinLine = 0.012f;
constexpr float BoldLine = 0.025f;
constexpr float CageLineWidth = 0.02f;

constexpr float BoldLineExtension = 0.8f;  // in layout units
}  // namespace

// --- lines

void TutorialGrid::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("cells", _cellCount);
  fields("box", _boxSize);
  fields("boldColor", _boldColour);
}

void TutorialGrid::BuildMesh(engine::Mesh& mesh) {
  const base::Vec2 size = node().Size();
  const auto getCorner = [&](float x, float y) {
    return base::Vec2{x / _cellCount.x - 0.5f, 0.5f - y / _cellCount.y} * size;
  };
  for (const bool isBold : {false, true}) {
    const std::uint32_t colour = (isBold ? _boldColour : GetColour()).ToRgba8();
    const auto addLine = [&](float line, float lastLine, base::Vec2 from, base::Vec2 to) {
      const bool isBoldLine = line == lastLine || static_cast<int>(line) % _boxSize == 0;
      if (isBoldLine != isBold) return;
      // Extend bold lines a little, so that they meet at the corners.
      const base::Vec2 direction = (to - from) / (to - from).Length();
      const base::Vec2 extension = direction * (isBold ? BoldLineExtension : 0.0f);
      mesh.strokes.push_back(
          {from - extension, to + extension, isBold ? BoldLine : ThinLine, colour, colour});
    };
    for (float x = 0; x <= _cellCount.x; ++x)
      addLine(x, _cellCount.x, getCorner(x, 0), getCorner(x, _cellCount.y));
    for (float y = 0; y <= _cellCount.y; ++y)
      addLine(y, _cellCount.y, getCorner(0, y), getCorner(_cellCount.x, y));
  }
}

// --- digits

void TutorialDigits::Describe(engine::Fields& fields) {
  Text::Describe(fields);
  fields("rows", _rows);
}

// Displays all digits as a single text. Empty cells contain an invisible digit, so that the other digits keep
// their positions.
void TutorialDigits::OnCreate() {
  const std::vector<std::string> rows = base::Split(_rows, ' ');
  const base::Vec2 size = node().Size();
  std::string text =
      base::Format("<line-height={0:0.##}><mspace={1:0.##}>", size.y / static_cast<float>(rows.size()),
                   size.x / static_cast<float>(rows[0].size()));
  for (const char cell : _rows) {
    if (cell == ' ')
      text += '\n';
    else if (cell == '.')
      text += "<#0000>0</color>";
    else
      text += cell;
  }
  SetWrapping(false);
  SetAlign(engine::AlignX::Center, engine::AlignY::Capline);
  SetText(text);
}

// --- cages

void TutorialCages::Describe(engine::Fields& fields) {
  fields("rows", _rows);
  fields("sums", _sums);
  fields("cell", _cellTemplate);
}

void TutorialCages::OnCreate() {
  const std::vector<std::string> rows = base::Split(_rows, ' ');
  const int columns = static_cast<int>(rows[0].size());
  std::map<char, std::vector<int>> cages;
  for (int index = 0; const std::string& row : rows)
    for (const char name : row) cages[name].push_back(index++);
  cages.erase('.');
  const std::vector<std::string> sums = base::Split(_sums, ' ');
  const base::Vec2 cellSize{node().Size().x / static_cast<float>(columns),
                            node().Size().y / static_cast<float>(rows.size())};
  for (std::size_t i = 0; const auto& [name, cage] : cages)
    AddCage(cage, base::ParseNumber<int>(sums.at(i++)).value(), columns, cellSize);
}

void TutorialCages::AddCage(const std::vector<int>& cage, int sum, int columns, base::Vec2 cellSize) {
  for (const int index : cage) {
    auto& cageLine = _cellTemplate.Make<game::CageLine>(node());
    const int shownSum = index == cage.front() ? sum : 0;
    cageLine.SetPieces(game::GetGroupItemSprite(game::GetSideContact(cage, index, columns), shownSum),
                       game::FindSmallCorners(cage, index, columns));
    cageLine.SetWidth(CageLineWidth);
    engine::Node& cell = cageLine.node();
    cell.SetScale(cellSize.x / cell.Size().x);
    cell.SetPosition(
        base::Vec2{static_cast<float>(index % columns) + 0.5f, -static_cast<float>(index / columns) - 0.5f} *
        cellSize);
    if (shownSum > 0) cell.GetInChildren<engine::Text>()->SetText(std::to_string(shownSum));
  }
}

}  // namespace tutorial
