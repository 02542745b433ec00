#include "game/levels/board_storage_provider.h"
#include "game/screen/board/variants/cage_colours.h"
#include "game/screen/board/variants/killer_cell.h"
#include "tests/game/screen/board_test.h"
#include "tests/support/folders.h"

namespace game::tests {
namespace {

class KillerBoardTest : public BoardTest {
 protected:
  // The cages in the upper left corner. The middle cell of cage C has no outline.
  //   A A B C C C
  //   A D D C C C
  //   D D D C C C
  KillerBoardTest() {
    LevelConfig config = CreateSampleLevel(GameMode::Killer);
    config.Groups = {{0, 1, 9}, {2}, {3, 4, 5, 12, 13, 14, 21, 22, 23}, {10, 11, 18, 19, 20}, {}};
    for (int i = 0; i < 81; ++i)
      if (i > 26 || i % 9 > 5) config.Groups[4].push_back(i);
    _stage.Open(config);
    Cells().ClearSelection(true, CellModifier::None);
    RunFrames(1);
  }
  KillerCell& At(int x, int y) { return static_cast<KillerCell&>(_stage.At(x, y)); }

  // Returns true if a cage outline is visible near `place`, which is measured from the centre of the cell in
  // units of the cell size.
  bool HasInk(int x, int y, base::Vec2 place) {
    const float cell = _stage.PixelsOf(1, 0).x - _stage.PixelsOf(0, 0).x;
    const Rgb ink = ToRgb(_stage.themes.CurrentThemePalette().Board.KillerCageColors.CageColor);
    const base::Vec2 middle = _stage.PixelsOf(x, y) + place * cell;
    const float reach = cell * 0.12f;  // more than the distance between two dashes
    for (float dx = -reach; dx <= reach; ++dx)
      for (float dy = -reach; dy <= reach; ++dy)
        if (ColourAt(_picture, middle + base::Vec2{dx, dy}) == ink) return true;
    return false;
  }
  std::string FindOutlines(int x, int y) {
    std::string sides;
    if (HasInk(x, y, {0.1f, 0.4f})) sides += 'T';
    if (HasInk(x, y, {0, -0.4f})) sides += 'B';
    if (HasInk(x, y, {-0.4f, -0.1f})) sides += 'L';
    if (HasInk(x, y, {0.4f, 0})) sides += 'R';
    return sides;
  }

  engine::Bitmap _picture = *_engine.GetRenderer().ReadScreen();
};

TEST_F(KillerBoardTest, OutlinesEveryCage) {
  _picture = *_engine.GetRenderer().ReadScreen();
  std::string outlines;
  for (int y = 0; y < 3; ++y, outlines += '\n')
    for (int x = 0; x < 6; ++x) outlines += FindOutlines(x, y) + ' ';
  EXPECT_EQ(outlines,
            "TL TBR TBLR TL T TR \n"
            "BLR TL TR L  R \n"
            "TBL B BR BL B BR \n");
  EXPECT_TRUE(HasInk(0, 0, {0.45f, -0.45f})) << "the inner corner of the L";
  EXPECT_FALSE(HasInk(4, 1, {0.4f, 0.4f}));

  std::string sums;
  for (const auto& cell : Cells().All())
    if (const engine::Node* sum = cell->node().Find("sum")) sums += sum->Get<engine::Text>()->GetText() + " ";
  EXPECT_EQ(sums, "7 3 45 315 35 ");
}

TEST_F(KillerBoardTest, ShowsColoursOnlyWhereTheThemeHasThem) {
  const auto ground = [&](int x, int y) { return At(x, y).node().Find("background")->Get<engine::Image>(); };
  _stage.Tap(4, 1);
  EXPECT_FALSE(ground(0, 0)->IsEnabled());
  EXPECT_EQ(_stage.view->node().FindDeep("selected"), nullptr);

  _stage.themes.SetTheme(ui::ThemeState::Color);
  const engine::Node* card = _stage.view->node().FindDeep("selected");
  ASSERT_TRUE(card && card->IsActive());
  EXPECT_EQ(card->WorldPosition(), At(4, 1).node().WorldPosition());
  EXPECT_TRUE(ground(0, 0)->IsEnabled());
  EXPECT_EQ(ground(0, 0)->GetColour(), ground(1, 0)->GetColour());
  EXPECT_NE(ground(0, 0)->GetColour(), ground(2, 0)->GetColour());

  _stage.SetDigit(4, 1, 5);
  _stage.SetDigit(4, 8, 5);
  _stage.Tap(4, 1);
  const auto* sign = At(4, 8).node().Find("duplicate")->Get<engine::Image>();
  EXPECT_TRUE(sign->IsEnabled());
  _stage.themes.SetTheme(ui::ThemeState::White);
  EXPECT_FALSE(sign->IsEnabled() || card->IsActive());

  _stage.board->Pause();
  _stage.themes.SetTheme(ui::ThemeState::Color);
  EXPECT_FALSE(card->IsActive());
  _stage.board->Resume();
  EXPECT_TRUE(card->IsActive());
}

TEST_F(KillerBoardTest, ACompletedCageLightsUp) {
  for (const int cell : {0, 1}) _stage.SetDigit(cell, 0, SolvedDigit(cell, 0));
  _stage.SetDigit(0, 1, SolvedDigit(0, 1));
  EXPECT_EQ(FlashTimes().substr(0, 21), "\n12.......\n0........\n");
}

// Neighbouring cages must have different colours, although some levels have a cage with six neighbours.
TEST_F(KillerBoardTest, NeighboursLookDifferentInEveryLevelOfTheGame) {
  _stage.themes.SetTheme(ui::ThemeState::Color);
  const auto look = [&](int colour) {
    return _stage.themes.CurrentThemePalette().GetColor(ui::PaletteColors::MulticolorPalette_Board_Default,
                                                        static_cast<std::uint8_t>(colour));
  };
  BoardStorageProvider provider(test::AssetsFolder() / "levels");
  ILevelStorage& levels = *provider.NormalGameStorage().at(GameMode::Killer);
  for (const base::LevelDifficulty difficulty : levels.GetAvailableDifficulties())
    for (int id = levels.GetFirstLevelId(difficulty);
         const auto level = levels.TryGetLevel({.id = id, .difficulty = difficulty}); ++id) {
      const std::vector<int> colours = PaintGroups(*level, {});
      for (std::size_t cage = 0; cage < colours.size(); ++cage)
        for (const int other : GetAdjacentGroupsOfAGroup(*level, static_cast<int>(cage)))
          ASSERT_NE(look(colours[cage]), look(colours[static_cast<std::size_t>(other)]))
              << base::NameOf(difficulty) << " " << id;
    }
}

TEST(CageColours, DifferBetweenNeighboursAsLongAsTheyCan) {
  LevelConfig config = CreateSampleLevel(GameMode::Killer);
  const auto paint = [&](CageColours colours) {
    std::string painted;
    for (const int colour : PaintGroups(config, colours)) painted += std::to_string(colour);
    return painted;
  };
  // Four cages in a row, so each one touches the next.
  config.Width = 4;
  config.Height = 1;
  config.Groups = {{0}, {1}, {2}, {3}};
  EXPECT_EQ(paint({.Primary = {1, 2, 3}}), "1231");
  EXPECT_EQ(paint({.Primary = {1}, .Secondary = {7, 8}, .Fallback = 9}), "1717");
  EXPECT_EQ(paint({.Primary = {1}, .Secondary = {}, .Fallback = 9}), "1919");
}

}  // namespace
}  // namespace game::tests
