#include <gtest/gtest.h>

#include "base/colour.h"
#include "base/disposable.h"
#include "base/files.h"
#include "base/geometry.h"
#include "base/text.h"
#include "tests/core/temporary_folder.h"

namespace base {
namespace {

TEST(Signal, SubscriptionChangesDuringACallApplyToTheNextCall) {
  Signal<> signal;
  std::string calls;
  Subscription added;
  Subscription removed;
  Subscription first = signal.Subscribe([&] {
    calls += "first ";
    removed.Dispose();
    if (!added) added = signal.Subscribe([&] { calls += "added "; });
  });
  removed = signal.Subscribe([&] { calls += "removed "; });
  signal.Invoke();
  EXPECT_EQ(calls, "first removed ");
  calls.clear();
  signal.Invoke();
  EXPECT_EQ(calls, "first added ");
}

TEST(Signal, DoesNotCallAHandlerWhoseSubscriptionWasDestroyed) {
  Signal<> signal;
  int calls = 0;
  auto subscription = std::make_unique<Subscription>();
  Subscription destroyer = signal.Subscribe([&] { subscription.reset(); });
  *subscription = signal.Subscribe([&] { ++calls; });
  signal.Invoke();
  EXPECT_EQ(calls, 0);
}

TEST(DateTime, CalculatesAndFormatsDates) {
  const DateTime leapDay(2024, 2, 29, 23, 59, 58);
  EXPECT_EQ(leapDay.ToString("yyyy-MM-dd HH:mm:ss"), "2024-02-29 23:59:58");
  EXPECT_EQ(leapDay.DayOfWeek(), DayOfWeek::Thursday);
  EXPECT_EQ(leapDay.AddMonths(12).ToString("yyyyMMdd"), "20250228");
  EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(Text, FormatInsertsValuesAndKeepsInvalidPlaceholders) {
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
  for (const auto& [formatted, expected] : cases) EXPECT_EQ(formatted, expected);
}

TEST(Text, InvalidUtf8BecomesReplacementCharacters) {
  EXPECT_EQ(ToCodePoints("a\xC3\xA9\xF0\x9F\x99\x82"), U"aé🙂");
  EXPECT_EQ(ToCodePoints("\xC3(\xED\xA0\x80"), U"\xFFFD(\xFFFD");
}

TEST(Colour, ReadsAndWritesHex) {
  EXPECT_EQ(Colour::Parse("#0F08")->ToHex(), "#00FF0088");
  EXPECT_EQ(Colour::Parse("#2E86ED")->ToHex(), "#2E86EDFF");
  for (const char* invalid : {"", "#12", "#GG0000", "plaid"}) EXPECT_FALSE(Colour::Parse(invalid)) << invalid;
}

TEST(Geometry, CurveFollowsTheStandardEaseFunction) {
  const Curve ease{0.25f, 0.1f, 0.25f, 1};
  EXPECT_NEAR(ease.At(0.5f), 0.8024f, 0.001f);
}

TEST(Geometry, RoundsHalvesToEvenAndStaysWithinTheIntegerRange) {
  EXPECT_EQ(RoundToInt(2.5), 2);
  EXPECT_EQ(RoundToInt(3.5), 4);
  EXPECT_EQ(RoundToInt(1e30), std::numeric_limits<int>::max());
  EXPECT_EQ(RoundToInt64(-1e30), std::numeric_limits<long long>::min());
  EXPECT_EQ(RoundToInt(std::nan("")), 0);
}

TEST(Geometry, InverseUndoesATransformation) {
  const Affine transformation = Affine::FromPlacement({3, 4}, 30, {-2, 1});
  const Vec2 restored = transformation.Inverse().Apply(transformation.Apply({5, 7}));
  EXPECT_NEAR(restored.x, 5, 1e-4);
  EXPECT_NEAR(restored.y, 7, 1e-4);
}

TEST(Files, JoinPathSafelyRejectsPathsOutsideTheFolder) {
  EXPECT_EQ(*JoinPathSafely("/data", "a/../b.dat"), "/data/b.dat");
  for (const char* name : {"../x", "/etc/passwd", "a/../../x", "", "a\\..\\..\\x"})
    EXPECT_FALSE(JoinPathSafely("/data", name)) << name;
}

// Makes the first attempt to write `file` fail and the second one succeed, as if the disk didn't have enough
// space for all temporary files at the same time.
void MakeFirstWriteFail(const Path& file) {
  const Path temporaryFile = file.string() + ".new";
  std::filesystem::create_symlink("missing folder/file", temporaryFile);
}

TEST(Files, RetriesAFileThatCouldNotBeWrittenTogetherWithOthers) {
  const core::TemporaryFolder folder;
  MakeFirstWriteFail(folder.path / "wins");
  FileToWrite files[]{{folder.path / "days", AsBytes("3")}, {folder.path / "wins", AsBytes("7")}};
  WriteFilesSafely(files);
  for (const FileToWrite& file : files) {
    EXPECT_TRUE(file.isWritten) << file.path;
    EXPECT_EQ(ReadText(file.path), AsText(file.content));
  }
}

TEST(Signal, HandlerKeepsItsCapturedValuesAfterUnsubscribingItself) {
  Signal<int, int> signal;
  std::string log;
  Subscription subscription;
  subscription = signal.Subscribe(
      [&, captured = std::string("a captured value that needs memory")](int first, int second) {
        subscription.Dispose();
        log += captured + " " + std::to_string(first + second);
      });
  signal.Invoke(1, 2);
  signal.Invoke(3, 4);
  EXPECT_EQ(log, "a captured value that needs memory 3");
}

TEST(RxProperty, NotifiesSubscribersEvenIfTheValueStaysTheSame) {
  RxProperty<int> score(1);
  std::string calls;
  const bool skipsCurrentValue = true;
  const auto first = score.Subscribe([&](int value) { calls += "first:" + std::to_string(value) + " "; });
  const auto second = score.Subscribe([&](int value) { calls += "second:" + std::to_string(value) + " "; },
                                      skipsCurrentValue);
  EXPECT_EQ(calls, "first:1 ");
  score.Set(1);
  EXPECT_EQ(calls, "first:1 first:1 second:1 ");
  score.UnsubscribeAll();
  score.Set(2);
  EXPECT_EQ(calls, "first:1 first:1 second:1 ");
}

TEST(DisposableObject, RunsCleanupsInOrderIncludingOneAddedByAnother) {
  struct Owner final : DisposableObject {
    Owner() {
      AddDisposable([this] {
        cleanups += "first ";
        AddDisposable([this] { cleanups += "added "; });
      });
      AddDisposable([this] { cleanups += "second "; });
    }
    void OnDispose() override { cleanups += Disposed() ? "too late" : "OnDispose"; }
    std::string cleanups;
  } owner;
  owner.Dispose();
  EXPECT_EQ(owner.cleanups, "first second added OnDispose");
  EXPECT_TRUE(owner.Disposed());
}

}  // namespace
}  // namespace base
