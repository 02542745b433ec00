#include "engine/device/device.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "base/random.h"
#include "engine/device/preferences.h"
#include "tests/support/log_watch.h"

namespace engine {
namespace {

TEST(Device, FollowsItsHolderWhenItMay) {
  Device device(DeviceProfile::Tablet(), false, "de-AT");
  int changes = 0;
  const auto counting = device.ScreenChanged.Subscribe([&] { ++changes; });
  device.SetSafeInsets({0, 0, 100, 10});
  device.Step();
  EXPECT_EQ(device.StatusBarHeight(), 40);
  EXPECT_EQ(device.SafeArea(), (base::Rect{0, 10, 1536, 2048 - 150}));

  device.Rotate();
  EXPECT_EQ(device.Width(), 1536);
  device.Step();
  EXPECT_EQ(device.Width(), 2048);
  EXPECT_EQ(device.SafeArea(), (base::Rect{100, 0, 2048 - 110, 1536 - 40}));

  // If the device is turned while rotation is locked, the screen only rotates once rotation is allowed again.
  // `SetOrientation` ignores the lock.
  device.mayRotateTo = {false, false, false, false};
  device.Rotate();
  device.Step();
  EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeLeft);
  device.mayRotateTo = {};
  device.Step();
  EXPECT_EQ(device.Orientation(), ScreenOrientation::PortraitUpsideDown);
  device.mayRotateTo = {false, false, false, false};
  device.SetOrientation(ScreenOrientation::Portrait);
  device.Step();
  device.Step();
  EXPECT_EQ(device.Orientation(), ScreenOrientation::Portrait);
  EXPECT_EQ(changes, 4);
}

TEST(Device, NamesLanguagesInOrder) {
  const auto describe = [](const Device& device) {
    std::string all;
    for (const Language& each : device.languages)
      all += each.code + "/" + each.country + "/" + each.script + "/" + each.variant + " ";
    return all;
  };
  EXPECT_EQ(describe(Device({}, false, "zh-Hans-CN")), "zh/CN/Hans/ ");
  setenv("LANGUAGE", "sr_RS.UTF-8@latin:C:pt_BR", 1);
  EXPECT_EQ(describe(Device({}, false, "")), "sr/RS//latin pt/BR// ");
  unsetenv("LANGUAGE");
}

class PreferencesTest : public testing::Test {
 protected:
  void SetUp() override { std::filesystem::remove_all(_folder); }
  void TearDown() override { std::filesystem::remove_all(_folder); }
  const base::Path _folder = base::Path(testing::TempDir()) / ("preferences_test" + std::to_string(getpid()));
  const base::Path _file = _folder / "preferences.json";
};

TEST_F(PreferencesTest, KeepsTextsAndNumbers) {
  Preferences first(_file);
  first.SetText("empty", "");
  first.SetText("name", "Zoë \"Ω\"");
  first.SetNumber("level", -2147483648);
  first.SetNumber("gone", 1);
  first.Delete("gone");
  first.EndFrame(10);
  first.SetNumber("late", 1);
  first.EndFrame(10.9);
  EXPECT_FALSE(Preferences(_file).Has("late"));
  first.EndFrame(11);

  const Preferences second(_file);
  EXPECT_EQ(second.GetText("empty"), "");
  EXPECT_EQ(second.GetText("name"), "Zoë \"Ω\"");
  EXPECT_EQ(second.GetNumber("level"), -2147483648);
  EXPECT_EQ(second.GetText("level"), std::nullopt);
  EXPECT_FALSE(second.Has("gone"));
  EXPECT_TRUE(second.Has("late"));
}

TEST_F(PreferencesTest, KeepsWhatItCannotRead) {
  std::filesystem::create_directories(_folder);
  for (const char* content : {"{\"level\": 3, ", "[1]", "{\"level\": 3, \"big\": 99999999999}"}) {
    std::ofstream(_file) << content;
    test::LogWatch log;
    log.Expect("damaged preferences");
    Preferences preferences(_file);
    EXPECT_EQ(preferences.Has("level"), std::string_view(content).ends_with("9}")) << content;
    preferences.SetNumber("new", 1);
    EXPECT_TRUE(preferences.Flush());
  }
  EXPECT_EQ(base::ReadText(_folder / "preferences.json.broken"), "{\"level\": 3, ");
  EXPECT_TRUE(base::FileExists(_folder / "preferences.json.broken3"));
  EXPECT_EQ(Preferences(_file).GetNumber("level"), 3);
}

TEST_F(PreferencesTest, LosesOnlyTheEntryThatWasDamaged) {
  base::Random random(1);
  Preferences whole(_file);
  std::vector<std::string> keys;
  for (int i = 0; i < 40; ++i) {
    const std::string number = std::to_string(i);
    keys.push_back(number + " and " + number);  // so a single wrong bit can't turn one key into another
    if (i % 2 == 0)
      whole.SetNumber(keys.back(), i);
    else
      whole.SetText(keys.back(), R"({"Zoë":[1, "a b"], "c":")" + number + "\n\"}");
  }
  ASSERT_TRUE(whole.Flush());
  const std::string content = *base::ReadText(_file);
  for (int flip = 0; flip < 200; ++flip) {
    const int place = random.Range(0, static_cast<int>(8 * content.size()));
    std::string damaged = content;
    damaged[static_cast<std::size_t>(place / 8)] ^= static_cast<char>(1 << place % 8);
    std::filesystem::remove_all(_folder);
    base::WriteFileSafely(_file, damaged);
    test::LogWatch log;
    if (!nlohmann::json::accept(damaged)) log.Expect("damaged preferences");
    const Preferences read(_file);
    const auto lost = std::ranges::count_if(keys, [&](const std::string& key) {
      return read.GetText(key) != whole.GetText(key) || read.GetNumber(key) != whole.GetNumber(key);
    });
    EXPECT_LE(lost, 1) << "bit " << place;
  }
}

// Kills a process at different moments while it writes one version of the preferences after another. The next
// process must read a complete version, which must not be older than the last one that was reported as
// written.
TEST_F(PreferencesTest, SurvivesBeingKilledWhileWriting) {
  const std::string filling(50'000, 'x');
  for (int attempt = 0; attempt < 40; ++attempt) {
    int written[2];
    ASSERT_EQ(pipe(written), 0);
    const pid_t writer = fork();
    ASSERT_GE(writer, 0);
    if (writer == 0) {
      Preferences preferences(_file);
      for (int i = preferences.GetNumber("first").value_or(0) + 1;; ++i) {
        preferences.SetNumber("first", i);
        preferences.SetText("filling", filling + std::to_string(i));
        preferences.SetNumber("last", i);
        if (!preferences.Flush() || write(written[1], &i, sizeof i) != sizeof i) _exit(1);
      }
    }
    close(written[1]);
    int reported = 0;
    ASSERT_EQ(read(written[0], &reported, sizeof reported), static_cast<ssize_t>(sizeof reported));
    usleep(static_cast<useconds_t>(attempt * 97));
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    for (int next = 0; read(written[0], &next, sizeof next) == sizeof next;) reported = next;
    close(written[0]);

    const Preferences preferences(_file);
    const int first = preferences.GetNumber("first").value_or(0);
    EXPECT_GE(first, reported);
    EXPECT_EQ(preferences.GetNumber("last"), first);
    EXPECT_EQ(preferences.GetText("filling"), filling + std::to_string(first));
  }
  EXPECT_FALSE(base::FileExists(_folder / "preferences.json.broken"));
}

}  // namespace
}  // namespace engine
