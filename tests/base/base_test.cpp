#include <gtest/gtest.h>

#include "base/colour.h"
#include "base/disposable.h"
#include "base/files.h"
#include "base/geometry.h"
#include "base/text.h"
#include "tests/core/temporary_folder.h"

namespace base {
namespace {

TEST(Signal, RaisesOverTheListAsItStood) {
  Signal<> signal;
  std::string log;
  Subscription added;
  Subscription removed;
  Subscription first = signal.Subscribe([&] {
    log += "1";
    removed.Dispose();
    if (!added) added = signal.Subscribe([&] { log += "3"; });
  });
  removed = signal.Subscribe([&] { log += "2"; });
  signal.Invoke();
  signal.Invoke();
  EXPECT_EQ(log, "1213");
}

TEST(Signal, SkipsAHandlerWhoseOwnerIsGone) {
  Signal<> signal;
  int calls = 0;
  auto owner = std::make_unique<Subscription>();
  Subscription first = signal.Subscribe([&] { owner.reset(); });
  *owner = signal.Subscribe([&] { ++calls; });
  signal.Invoke();
  EXPECT_EQ(calls, 0);
}

TEST(DateTime, KnowsItsPartsAndItsText) {
  const DateTime leap(2024, 2, 29, 23, 59, 58);
  EXPECT_EQ(leap.ToString("yyyy-MM-dd HH:mm:ss"), "2024-02-29 23:59:58");
  EXPECT_EQ(leap.DayOfWeek(), DayOfWeek::Thursday);
  EXPECT_EQ(leap.AddMonths(12).ToString("yyyyMMdd"), "20250228");
  EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(Text, FillsPatterns) {
  const std::pair<std::string, std::string> cases[] = {
      {Format("{0:00}:{1:00}", 7, 5), "07:05"},
      {Format("{0:#,0}", 1234567), "1,234,567"},
      {Format("{0:0.##}", 12.5), "12.5"},
      {Format("{0:D2}{{}}", 3), "03{}"},
      {Format("{0:X2}", 10), "0A"},
      {Format("{0:N0}", 1999.5), "2,000"},
      {Format("{1} of {0}", "b", "a"), "a of b"},
      {Format("{2}", 1), "{2}"},
      {Format("{0:0.##}", -0.001), "0"},
      {Format("{0", 1), "{0"},
      {Format("{0:X-2000000000}", 1), "{0:X-2000000000}"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Text, BrokenBytesBecomeReplacements) {
  EXPECT_EQ(ToCodePoints("a\xC3\xA9\xF0\x9F\x99\x82"), U"aé🙂");
  EXPECT_EQ(ToCodePoints("\xC3(\xED\xA0\x80"), U"\xFFFD(\xFFFD");
}

TEST(Colour, ReadsAndWritesHex) {
  EXPECT_EQ(Colour::Parse("#0F08")->ToHex(), "#00FF0088");
  EXPECT_EQ(Colour::Parse("#2E86ED")->ToHex(), "#2E86EDFF");
  for (const char* wrong : {"", "#12", "#GG0000", "plaid"}) EXPECT_FALSE(Colour::Parse(wrong)) << wrong;
}

TEST(Geometry, CurveAndRounding) {
  const Curve ease{0.25f, 0.1f, 0.25f, 1};
  EXPECT_NEAR(ease.At(0.5f), 0.8024f, 0.001f);
  EXPECT_EQ(RoundToInt(2.5), 2);
  EXPECT_EQ(RoundToInt(3.5), 4);
  EXPECT_EQ(RoundToInt(1e30), std::numeric_limits<int>::max());
  EXPECT_EQ(RoundToInt64(-1e30), std::numeric_limits<long long>::min());
  EXPECT_EQ(RoundToInt(std::nan("")), 0);
  const Affine place = Affine::FromPlacement({3, 4}, 30, {-2, 1});
  const Vec2 back = place.Inverse().Apply(place.Apply({5, 7}));
  EXPECT_NEAR(back.x, 5, 1e-4);
  EXPECT_NEAR(back.y, 7, 1e-4);
}

TEST(Files, RefusesNamesThatLeaveTheFolder) {
  EXPECT_EQ(*JoinPathSafely("/data", "a/../b.dat"), "/data/b.dat");
  for (const char* name : {"../x", "/etc/passwd", "a/../../x", "", "a\\..\\..\\x"})
    EXPECT_FALSE(JoinPathSafely("/data", name)) << name;
}

// Simulates a disk that is too full for all temporary files at once: the first attempt to write `wins` fails,
// the second one succeeds.
TEST(Files, AreWrittenOneByOneWhereTheyCannotBeTogether) {
  const core::TemporaryFolder folder;
  std::filesystem::create_symlink("missing folder/file", folder.path / "wins.new");
  FileToWrite files[]{{folder.path / "days", AsBytes("3")}, {folder.path / "wins", AsBytes("7")}};
  WriteFilesSafely(files);
  for (const FileToWrite& file : files) {
    EXPECT_TRUE(file.isWritten) << file.path;
    EXPECT_EQ(ReadText(file.path), AsText(file.content));
  }
}

TEST(Signal, CallsAHandlerThatRemovesItselfToItsEnd) {
  Signal<int, int> signal;
  std::string log;
  Subscription once;
  once = signal.Subscribe([&, word = std::string("kept while the handler runs")](int a, int b) {
    once.Dispose();
    log += word + std::to_string(a + b);
  });
  signal.Invoke(1, 2);
  signal.Invoke(3, 4);
  EXPECT_EQ(log, "kept while the handler runs3");
}

TEST(RxProperty, TellsOfEveryValueEvenTheSame) {
  RxProperty<int> score(1);
  std::string log;
  const auto loud = score.Subscribe([&](int value) { log += "a" + std::to_string(value); });
  const auto silent = score.Subscribe([&](int value) { log += "b" + std::to_string(value); }, true);
  score.Set(1);
  score.UnsubscribeAll();
  score.Set(2);
  EXPECT_EQ(log, "a1a1b1");
}

TEST(DisposableObject, UndoesInOrderAlsoWhatIsAddedMeanwhile) {
  struct Owner final : DisposableObject {
    Owner() {
      AddDisposable([this] {
        log += "1";
        AddDisposable([this] { log += "3"; });
      });
      AddDisposable([this] { log += "2"; });
    }
    void OnDispose() override { log += Disposed() ? "late" : "4"; }
    std::string log;
  } owner;
  owner.Dispose();
  EXPECT_EQ(owner.log, "1234");
  EXPECT_TRUE(owner.Disposed());
}

}  // namespace
}  // namespace base
