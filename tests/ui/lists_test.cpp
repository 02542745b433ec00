#include <gmock/gmock.h>

#include <algorithm>
#include <map>

#include "engine/controls/snap_pager.h"
#include "tests/support/swipes.h"
#include "tests/support/ui_test.h"
#include "ui/lists/ranking_list.h"

namespace ui {
namespace {

using engine::Node;

class PagerTest : public test::UiTest {
 protected:
  engine::SnapPager& CreatePager(const std::string& fields,
                                 const std::vector<float>& pageWidths = {300, 300, 300, 300, 300}) {
    Node& node = Make("<node size='300 100'><EmptyGraphic/><SnapPager content='#pages' " + fields +
                      "/><node name='pages' anchors='left fill' pivot='0 0.5'/></node>");
    auto& pager = *node.Get<engine::SnapPager>();
    for (const float width : pageWidths) pager.Content().AddChild("page").SetSize({width, 100});
    RunFrames(2);
    return pager;
  }
};

TEST_F(PagerTest, ASwipeTurnsThePagesAsTheSettingsSay) {
  struct Case {
    const char* fields;
    base::Vec2 movement;
    int finalPage;
  };
  const int startPage = 2, pageWidth = 300;
  for (const auto& [fields, movement, finalPage] : {Case{"turn='step'", {-12, 0}, 3},
                                                    {"turn='step'", {500, 0}, 1},
                                                    {"turn='step' threshold='20'", {-15, 0}, 2},
                                                    {"turn='step' threshold='20'", {-25, 0}, 3},
                                                    {"turn='step'", {-30, 40}, 2},
                                                    {"turn='step'", {40, -50}, 2},
                                                    {"turn='step'", {40, -30}, 1},
                                                    {"turn='step' sidewaysOnly='true'", {-30, 40}, 2},
                                                    {"turn='nearest'", {-100, 0}, 2},
                                                    {"turn='nearest'", {560, 0}, 0}}) {
    SCOPED_TRACE(std::string(fields) + " " + std::to_string(movement.x));
    engine::SnapPager& pager = CreatePager(fields);
    pager.JumpToPage(startPage);
    int reportedSwipes = 0;
    pager.Listen(pager.Swiped, [&](int, int oldPage) { reportedSwipes += oldPage == startPage; });
    test::Swipe(pager.node(), movement, 20);
    RunSeconds(0.5f);
    EXPECT_EQ(pager.Page(), finalPage);
    EXPECT_EQ(reportedSwipes, finalPage == startPage ? 0 : 1);
    EXPECT_NEAR(pager.Content().Position().x, -pageWidth * finalPage, 0.1);
    pager.node().Destroy();
  }
}

TEST_F(PagerTest, AMirroredPagerTurnsInTheOppositeDirection) {
  engine::SnapPager& pager = CreatePager("turn='step'");
  pager.node().SetScale({-1, 1});
  test::Swipe(pager.node(), {-40, 0});
  EXPECT_EQ(pager.Page(), 0);
  test::Swipe(pager.node(), {40, 0});
  EXPECT_EQ(pager.Page(), 1);
}

TEST_F(PagerTest, CanMoveAtTheSameSpeedForEachDistance) {
  engine::SnapPager& pager = CreatePager("turn='nearest' snapTime='1' timePerPage='true'");
  engine::Pointer finger;
  pager.OnDragBegin(finger);
  pager.SetContentPosition({-460, 0});
  pager.OnDragEnd(finger);
  const float pagesToNearest = (600 - 460) / 300.0f, secondsToNearest = pagesToNearest;
  RunSeconds(secondsToNearest - 0.05f);
  EXPECT_TRUE(pager.IsMoving());
  RunSeconds(0.1f);
  EXPECT_FALSE(pager.IsMoving());
  EXPECT_EQ(pager.Page(), 2);
}

TEST_F(PagerTest, PagesWithSpaceBetweenThemStillFillTheView) {
  engine::SnapPager& pager = CreatePager("turn='step' spacing='10'");
  for (const float contentPosition : {-310, -620}) {
    test::Swipe(pager.node(), {-80, 0});
    RunSeconds(0.5f);
    EXPECT_NEAR(pager.Content().Position().x, contentPosition, 0.1f);
  }
}

TEST_F(PagerTest, PagesCanHaveDifferentWidths) {
  engine::SnapPager& pager = CreatePager("turn='step' ownWidths='true' spacing='10'", {300, 200, 300});
  for (const auto& [movement, contentPosition] :
       {std::pair{-80.0f, -310}, {-200.0f, -520}, {-80.0f, -520}, {80.0f, -310}}) {
    test::Swipe(pager.node(), {movement, 0});
    RunSeconds(0.5f);
    EXPECT_NEAR(pager.Content().Position().x, contentPosition, 0.1f) << movement;
  }
}

TEST_F(PagerTest, PagesAreCentredIfTheyAllFitIntoTheView) {
  const float viewWidth = 300, pagesWidth = 100 + 10 + 90;
  engine::SnapPager& pager = CreatePager("turn='step' ownWidths='true' spacing='10'", {100, 90});
  test::Swipe(pager.node(), {-80, 0});
  EXPECT_NEAR(pager.Content().Position().x, (viewWidth - pagesWidth) / 2, 0.1f);
}

TEST_F(PagerTest, CanSkipThePagesInBetweenAndIgnoreSwipesWhileItMoves) {
  engine::SnapPager& pager =
      CreatePager("turn='step' skipsBetween='true' waitsForRest='true' snapTime='0.4'");
  const int targetPage = 3, pageWidth = 300;
  pager.GoToPage(targetPage);
  EXPECT_NEAR(pager.Content().Position().x, -pageWidth * (targetPage - 1), 0.1);
  test::Swipe(pager.node(), {-80, 0});
  RunSeconds(0.5f);
  EXPECT_EQ(pager.Page(), targetPage);
}

TEST_F(PagerTest, OfSeveralFingersTheLastOneThatBeganToDragTurnsThePage) {
  engine::SnapPager& pager = CreatePager("turn='step'");
  std::vector<int> startedPages;
  pager.Listen(pager.PageChangeStarted, [&](int page) { startedPages.push_back(page); });
  pager.JumpToPage(2);
  const int firstFinger = 0, secondFinger = 1;
  const bool isReleased = false;
  test::Swipe(pager.node(), {-60, 0}, 4, isReleased);
  engine::Input& input = _engine.GetInput();
  const base::Vec2 start = engine::WorldToScreen(_engine, pager.node().WorldPosition());
  input.Press(secondFinger, start);
  input.Move(secondFinger, start + base::Vec2{100, 0});
  input.Release(firstFinger);
  RunSeconds(0.5f);
  EXPECT_THAT(startedPages, testing::ElementsAre(2)) << "the second finger is still dragging";
  input.Release(secondFinger);
  RunSeconds(0.5f);
  EXPECT_THAT(startedPages, testing::ElementsAre(2, 1));
}

class ListTest : public test::UiTest {
 protected:
  // Creates a list with two kinds of rows. They are 100 and 200 units long.
  RecyclingList& CreateList(const std::string& size, const std::string& scrollComponent,
                            const std::string& fields, const std::string& additionalComponents = "") {
    Node& node = Make("<node size='" + size + "'><EmptyGraphic/><" + scrollComponent +
                      " content='#rows'/><RecyclingList " + fields +
                      "><row value='#small'/><row value='#large'/></RecyclingList>" + additionalComponents +
                      "<node name='rows'/><node active='false'><node name='small' size='100 100'/>"
                      "<node name='large' size='200 200'/></node></node>");
    return *node.Get<RecyclingList>();
  }
  RecyclingList& CreateColumn(int height, int margin, const std::string& additionalComponents = "") {
    return CreateList("300 " + std::to_string(height), "ScrollRectEx horizontal='false' clamped='true'",
                      "margin='" + std::to_string(margin) + "'", additionalComponents);
  }
  ListRows CreateRows(int count) {
    return {.Count = count,
            .Fill =
                [this](Node& row, int index) {
                  row.SetName(std::to_string(index));
                  ++_filledRows;
                },
            .OnRowCreated = [this](Node&) { ++_createdRows; },
            .OnRowReleased = [this](Node&, int) { ++_releasedRows; }};
  }
  static std::pair<int, int> GetShownRange(const RecyclingList& list) {
    return {list.FirstShown(), list.LastShown()};
  }
  // Returns how far the upper edge of a row is below that of the list.
  static float GetDistanceFromTop(const Node& row, const RecyclingList& list) {
    return list.node().LocalRect().Max().y - row.BoundsIn(list.node()).Max().y;
  }

  static constexpr int SmallTemplate = 0, LargeTemplate = 1;
  int _createdRows = 0, _filledRows = 0, _releasedRows = 0;
};

TEST_F(ListTest, ReusesItsRowsWhileItScrolls) {
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(10000));
  EXPECT_EQ(GetShownRange(list), std::pair(0, 4));
  list.SetScrollOffset(1000);
  EXPECT_EQ(GetShownRange(list), std::pair(9, 14));
  list.JumpTo(9999);
  EXPECT_EQ(GetShownRange(list), std::pair(9995, 9999));
  EXPECT_EQ(_createdRows, 6) << "as many as are visible at the same time";
}

TEST_F(ListTest, OnlyFillsTheRowsThatBecomeVisible) {
  const float rowHeight = 100;
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(10000));
  list.SetScrollOffset(10 * rowHeight);
  _filledRows = 0;
  list.SetScrollOffset(9 * rowHeight);
  EXPECT_EQ(_filledRows, 1) << "only row 8 is new, because its lower edge is within the margin";
  EXPECT_EQ(list.Scroll().Content().FindDeep("8")->SiblingIndex() + 1, list.RowAt(9)->SiblingIndex())
      << "the rows stay in order";
}

TEST_F(ListTest, CanJumpToARow) {
  const float viewHeight = 450, rowHeight = 100;
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(10000));
  list.JumpTo(9999);
  EXPECT_EQ(list.RowAt(9999)->Name(), "9999");
  EXPECT_NEAR(GetDistanceFromTop(*list.RowAt(9999), list), viewHeight - rowHeight, 0.3);
  list.JumpTo(20, RowAlignment::NearCentre);
  const float wholeRowsAbove = 2;
  EXPECT_EQ(list.ScrollOffset(), (20 - wholeRowsAbove) * rowHeight);
}

TEST_F(ListTest, CanShowAWholeNumberOfRowsAtBothEnds) {
  RecyclingList& list = CreateList("300 470", "ScrollRectEx horizontal='false' clamped='true'",
                                   "margin='0' before='8' after='8'");
  ListRows rows = CreateRows(50);
  rows.FitsRows = true;
  for (const auto& [viewHeight, shownRows] : {std::pair{470.0f, 5}, {420.0f, 4}}) {
    list.node().SetSize({300, viewHeight});
    list.Show(rows);
    list.JumpTo(0);
    EXPECT_NEAR(GetDistanceFromTop(*list.RowAt(shownRows), list), viewHeight - 8, 0.1);
    list.JumpTo(49);
    EXPECT_NEAR(GetDistanceFromTop(*list.RowAt(50 - shownRows), list), 8, 0.1);
  }
}

TEST_F(ListTest, RowsCanUseAnotherTemplate) {
  RecyclingList& list = CreateColumn(800, 100);
  ListRows rows = CreateRows(10);
  rows.TemplateIndexOf = [](int) { return LargeTemplate; };
  list.Show(rows);
  EXPECT_EQ(GetShownRange(list), std::pair(0, 4)) << "four rows of 200 units, and one in the margin";
  list.SetScrollOffset(350);
  EXPECT_EQ(GetShownRange(list), std::pair(1, 6));
}

TEST_F(ListTest, RowsCanHaveDifferentTemplatesAndLengths) {
  RecyclingList& list = CreateColumn(800, 100);
  list.Show(CreateRows(20));
  list.SetScrollOffset(350);

  const float evenLength = 40, oddLength = 300, paddingBefore = 10, paddingAfter = 24;
  ListRows rows = CreateRows(10);
  rows.TemplateIndexOf = [](int index) { return index % 2 ? LargeTemplate : SmallTemplate; };
  rows.RowLength = [=](int index) { return index % 2 ? oddLength : evenLength; };
  list.SetPadding(paddingBefore, paddingAfter);
  list.Show(rows);
  EXPECT_EQ(list.ScrollOffset(), 350) << "it stays the same";
  EXPECT_EQ(list.ContentLength(), paddingBefore + 5 * (evenLength + oddLength) + paddingAfter);
  const float thirdRowPosition = paddingBefore + 2 * evenLength + oddLength;
  EXPECT_NEAR(GetDistanceFromTop(*list.RowAt(3), list), thirdRowPosition - 350, 0.01);
  EXPECT_EQ(list.RowAt(3)->Size(), (base::Vec2{300, oddLength}));
}

TEST_F(ListTest, CanBeEmpty) {
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(0));
  list.JumpTo(3);
  RunFrames(2);
  EXPECT_EQ(_filledRows, 0);
}

TEST_F(ListTest, ScrollsBackIfItGetsFewerRows) {
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(50));
  list.JumpTo(40);
  list.Show(CreateRows(3));
  EXPECT_EQ(GetShownRange(list), std::pair(0, 2));
  EXPECT_EQ(list.ScrollOffset(), 0);
}

TEST_F(ListTest, ReportsTheReleaseOfEachRowThatWasFilled) {
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(50));
  list.JumpTo(40);
  list.Show(CreateRows(3));
  list.Release();
  RunFrames(2);
  EXPECT_EQ(_releasedRows, _filledRows);
  EXPECT_EQ(list.RowAt(0), nullptr);
}

TEST_F(ListTest, CanGetNewRowsWhileARowIsBeingFilled) {
  RecyclingList& list = CreateColumn(450, 5);
  const auto replaceRows = [&](Node&, int index) {
    EXPECT_EQ(index, 0) << "the old rows are no longer needed";
    list.Show(CreateRows(2));
  };
  list.Show({.Count = 20, .Fill = replaceRows});
  EXPECT_EQ(GetShownRange(list), std::pair(0, 1));
  EXPECT_EQ(list.RowAt(0)->Name(), "0");
}

TEST_F(ListTest, KeepsScrollingAfterASwipe) {
  RecyclingList& list = CreateColumn(450, 5);
  list.Show(CreateRows(100));
  RunFrames(2);
  test::Swipe(list.node(), {0, 200}, 6);
  const float offsetAtRelease = list.ScrollOffset();
  RunSeconds(2);
  EXPECT_GT(list.ScrollOffset(), offsetAtRelease + 200);
  const float firstRowTop = GetDistanceFromTop(*list.RowAt(list.FirstShown()), list);
  const float lastRowBottom = GetDistanceFromTop(*list.RowAt(list.LastShown()), list) + 100;
  EXPECT_LE(firstRowTop, 0);
  EXPECT_GE(lastRowBottom, 450) << "the rows fill the list";
}

TEST_F(ListTest, ACentredRowStaysCentredWhenTheListIsResized) {
  RecyclingList& list = CreateList("300 100", "ScrollView vertical='false'", "margin='0' centresEnds='true'");
  list.Show(CreateRows(20));
  for (const auto& [row, newWidth] : {std::pair{0, 300.0f}, {7, 500.0f}, {19, 260.0f}}) {
    list.JumpTo(row, RowAlignment::Centre);
    list.node().SetSize({newWidth, 100});
    RunFrames(2);
    EXPECT_NEAR(list.RowAt(row)->BoundsIn(list.node()).Center().x, 0, 0.01) << row;
  }
}

TEST_F(ListTest, CanScrollARowToTheCentre) {
  RecyclingList& list = CreateList("300 100", "ScrollView vertical='false'", "margin='0' centresEnds='true'");
  list.Show(CreateRows(20));
  list.JumpTo(19, RowAlignment::Centre);
  list.ScrollTo(3, RowAlignment::Centre, 0.6f);
  RunSeconds(0.7f);
  EXPECT_TRUE(list.IsScrolledTo(3, RowAlignment::Centre));
}

class PagedListTest : public ListTest {
 protected:
  PagedListTest() {
    _list.Show(CreateRows(120));
    _pager.JumpToPage(100);
    RunFrames(2);
  }

  RecyclingList& _list = CreateList("300 400", "SnapPager turn='step'", "margin='0'");
  engine::SnapPager& _pager = *_list.node().Get<engine::SnapPager>();
};

TEST_F(PagedListTest, EachRowIsAPageOfThePager) {
  EXPECT_EQ(GetShownRange(_list), std::pair(100, 100));
  test::Swipe(_list.node(), {-60, 0});
  EXPECT_EQ(GetShownRange(_list), std::pair(100, 101));
}

TEST_F(PagedListTest, APageStillFillsTheListAfterAResize) {
  test::Swipe(_list.node(), {-60, 0});
  RunSeconds(0.5f);
  const base::Vec2 newSize{350, 400};
  _list.node().SetSize(newSize);
  RunFrames(2);
  EXPECT_EQ(GetShownRange(_list), std::pair(101, 101));
  EXPECT_NEAR(_list.RowAt(101)->BoundsIn(_list.node()).x, -newSize.x / 2, 0.05);
  EXPECT_EQ(_list.RowAt(101)->Size(), newSize);
}

TEST_F(PagedListTest, FillsNoMoreRowsWhenItIsDestroyedWhileItMoves) {
  _pager.GoToPage(5);
  const int filledBefore = _filledRows;
  _list.node().Destroy();
  EXPECT_EQ(_filledRows, filledBefore);
}

// Each row is named "place:entry", and the player's own row "place:me". If an animation also changes the
// player's score, that row is named "place:me=score" until the animation ends.
class RankingTest : public ListTest {
 protected:
  RankingTest() {
    _ranking.Listen(_ranking.PlayerClimbed, [this](Node&) { ++_reportedClimbs; });
  }
  static LeaderboardRows CreateLeaderboard(int entryCount, int playerPlace) {
    const auto nameRow = [entryCount, playerPlace](Node& row, const LeaderboardRow& rowData) {
      EXPECT_LT(rowData.EntryIndex, entryCount);
      const bool isPlayer = rowData.EntryIndex == playerPlace;
      const std::string entry = isPlayer ? "me" : std::to_string(rowData.EntryIndex);
      const std::string score = rowData.Score ? "=" + std::to_string(*rowData.Score) : "";
      row.SetName(std::to_string(rowData.Place) + ":" + entry + score);
    };
    return {.Count = entryCount, .PlayerPlace = playerPlace, .Fill = nameRow};
  }
  // Returns the names of the visible rows from top to bottom.
  std::string GetVisiblePlacesAndEntries() {
    std::multimap<int, std::string> namesByPosition;
    for (Node* parent : {&_list.Scroll().Content(), &_list.node()})
      for (const Node* row : parent->Children()) {
        const bool isRow = row->Name().find(':') != std::string::npos;
        const float top = GetDistanceFromTop(*row, _list);
        const bool isMostlyVisible = top > -50 && top < 450;
        if (isRow && row->IsActive() && isMostlyVisible) namesByPosition.emplace(top, row->Name());
      }
    std::string names;
    for (const auto& [position, name] : namesByPosition) names += (names.empty() ? "" : " ") + name;
    return names;
  }

  RecyclingList& _list = CreateColumn(500, 5, "<RankingList/>");
  RankingList& _ranking = *_list.node().Get<RankingList>();
  int _reportedClimbs = 0;
};

TEST_F(RankingTest, ThePlayersRowCountsItsScoreThenLiftsClimbsAndSettles) {
  const int place = 3, lastSeenPlace = 7;
  _ranking.Show(CreateLeaderboard(20, place), lastSeenPlace);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "5:6 6:7 7:me 8:8 9:9");
  _ranking.ScrollToPlayer({.OldPlace = lastSeenPlace, .OldScore = 120, .NewScore = 180});
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "5:6 6:7 7:me=120 8:8 9:9");
  EXPECT_FALSE(_list.Scroll().IsEnabled());
  RunSeconds(2.4f);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "5:6 6:7 7:me=180 8:8 9:9");
  RunSeconds(0.95f);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "1:1 2:2 7:me=180 4:4 5:5");
  RunSeconds(0.5f);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "1:1 2:2 3:me=180 4:4 5:5");
  EXPECT_EQ(_reportedClimbs, 0);
  RunSeconds(0.25f);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "1:1 2:2 3:me 4:4 5:5");
  EXPECT_EQ(_reportedClimbs, 1);
  EXPECT_TRUE(_list.Scroll().IsEnabled());
}

TEST_F(RankingTest, AFallIsNotReportedAsAClimbAndCanBeFinishedImmediately) {
  _ranking.Show(CreateLeaderboard(20, 7), 3);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "1:1 2:2 3:me 4:3 5:4");
  _ranking.ScrollToPlayer({.OldPlace = 3});
  RunSeconds(0.8f);
  _ranking.Finish();
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "5:5 6:6 7:me 8:8 9:9");
  EXPECT_FALSE(_ranking.IsAnimating());
  EXPECT_EQ(_reportedClimbs, 0);
}

TEST_F(RankingTest, WithoutAnOldPlaceItOnlyScrollsToThePlayer) {
  _ranking.Show(CreateLeaderboard(50, 39));
  _ranking.ScrollToPlayer({.PauseAfterScroll = 1});
  RunSeconds(1.5f);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "37:37 38:38 39:me 40:40 41:41");
  EXPECT_TRUE(_ranking.IsAnimating());
  RunSeconds(0.6f);
  EXPECT_FALSE(_ranking.IsAnimating());
}

TEST_F(RankingTest, TheAnimationEndsImmediatelyIfThePlayersRowIsAlreadyCentred) {
  _ranking.Show(CreateLeaderboard(50, 39));
  _ranking.ScrollToPlayer({});
  RunSeconds(2);
  int animatingChanges = 0;
  _ranking.Listen(_ranking.AnimatingChanged, [&] { ++animatingChanges; });
  _ranking.ScrollToPlayer({});
  EXPECT_EQ(animatingChanges, 2) << "it began and ended";
  EXPECT_FALSE(_ranking.IsAnimating());
}

TEST_F(RankingTest, CanGetFewerEntriesDuringAClimb) {
  const int placeAfterClimb = 4, lastSeenPlace = 30;
  _ranking.Show(CreateLeaderboard(6, placeAfterClimb), lastSeenPlace);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "1:1 2:2 3:3 4:5 5:me")
      << "before the climb, the player is in the last place, and entry 5 in place 4";
  _ranking.ScrollToPlayer({.OldPlace = lastSeenPlace});
  RunSeconds(0.6f);
  const int newPlace = 0;
  _ranking.Update(CreateLeaderboard(3, newPlace));
  RunSeconds(2.2f);
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "0:me 1:1 2:2") << "all three entries are visible";
  EXPECT_EQ(_reportedClimbs, 1);
}

TEST_F(RankingTest, AnUpdateWithMoreEntriesEndsTheAnimation) {
  _ranking.Show(CreateLeaderboard(30, 20), 25);
  _ranking.ScrollToPlayer({.OldPlace = 25});
  _ranking.Update(CreateLeaderboard(31, 20));
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "18:18 19:19 20:me 21:21 22:22");
}

TEST_F(RankingTest, DoesNotAnimateIfThePlayerHasNoPlaceAnyMore) {
  const int noPlace = -1;
  _ranking.Show(CreateLeaderboard(3, noPlace), 2);
  _ranking.ScrollToPlayer({.OldPlace = 2});
  EXPECT_EQ(GetVisiblePlacesAndEntries(), "0:0 1:1 2:2");
}

}  // namespace
}  // namespace ui
