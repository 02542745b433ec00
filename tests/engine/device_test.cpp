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

class RotatedDeviceTest : public testing::Test {
 protected:
  void Rotate() {
    _device.Rotate();
    _device.Step();
  }
  void SetRotationAllowed(bool isAllowed) {
    _device.mayRotateTo = {isAllowed, isAllowed, isAllowed, isAllowed};
  }

  static constexpr int Width = 1536, Height = 2048;
  Device _device{DeviceProfile::Tablet(), false, "de-AT"};
  int _changes = 0;
  const base::Subscription _subscription = _device.ScreenChanged.Subscribe([this] { ++_changes; });
};

TEST_F(RotatedDeviceTest, TheSafeAreaRotatesWithTheScreen) {
  _device.SetSafeInsets({.top = 100, .bottom = 10});
  _device.Step();
  const int statusBar = _device.StatusBarHeight();
  EXPECT_EQ(statusBar, 40);
  EXPECT_EQ(_device.SafeArea(), (base::Rect{0, 10, Width, Height - 100.0f - 10 - 40}));

  _device.Rotate();
  EXPECT_EQ(_device.Width(), Width) << "the screen rotates in the next step";
  _device.Step();
  EXPECT_EQ(_device.Width(), Height);
  EXPECT_EQ(_device.SafeArea(), (base::Rect{100, 0, Height - 100.0f - 10, Width - 40.0f}));
  EXPECT_EQ(_changes, 2);
}

TEST_F(RotatedDeviceTest, TheScreenWaitsUntilItMayFollowTheRotatedDevice) {
  SetRotationAllowed(false);
  Rotate();
  EXPECT_EQ(_device.Orientation(), ScreenOrientation::Portrait);
  SetRotationAllowed(true);
  _device.Step();
  EXPECT_EQ(_device.Orientation(), ScreenOrientation::LandscapeLeft);
  EXPECT_EQ(_changes, 1);
}

TEST_F(RotatedDeviceTest, TheGameCanRotateTheScreenEvenIfThePlayerCannot) {
  Rotate();
  SetRotationAllowed(false);
  _device.SetOrientation(ScreenOrientation::Portrait);
  _device.Step();
  _device.Step();
  EXPECT_EQ(_device.Orientation(), ScreenOrientation::Portrait);
  EXPECT_EQ(_changes, 2);
}

TEST(Device, ReadsTheLanguagesOfThePlayerInTheirOrder) {
  const auto getLanguages = [](const std::string& language) {
    std::string languages;
    for (const auto& [code, country, script, variant] : Device({}, false, language).languages)
      languages += code + "/" + country + "/" + script + "/" + variant + " ";
    return languages;
  };
  EXPECT_EQ(getLanguages("zh-Hans-CN"), "zh/CN/Hans/ ");
  setenv("LANGUAGE", "sr_RS.UTF-8@latin:C:pt_BR", 1);
  const std::string systemLanguages;
  EXPECT_EQ(getLanguages(systemLanguages), "sr/RS//latin pt/BR// ");
  unsetenv("LANGUAGE");
}

class PreferencesTest : public testing::Test {
 protected:
  void SetUp() override { std::filesystem::remove_all(_folder); }
  void TearDown() override { std::filesystem::remove_all(_folder); }
  const base::Path _folder = base::Path(testing::TempDir()) / ("preferences_test" + std::to_string(getpid()));
  const base::Path _file = _folder / "preferences.json";
};

TEST_F(PreferencesTest, StoresTextsAndNumbers) {
  const int smallestNumber = -2147483648;
  Preferences preferences(_file);
  preferences.SetText("empty", "");
  preferences.SetText("name", "Zoë \"Ω\"");
  preferences.SetNumber("level", smallestNumber);
  preferences.SetNumber("gone", 1);
  preferences.Delete("gone");
  ASSERT_TRUE(preferences.Flush());

  const Preferences storedPreferences(_file);
  EXPECT_EQ(storedPreferences.GetText("empty"), "");
  EXPECT_EQ(storedPreferences.GetText("name"), "Zoë \"Ω\"");
  EXPECT_EQ(storedPreferences.GetNumber("level"), smallestNumber);
  EXPECT_EQ(storedPreferences.GetText("level"), std::nullopt);
  EXPECT_FALSE(storedPreferences.Has("gone"));
}

TEST_F(PreferencesTest, AreWrittenAtMostOncePerSecond) {
  Preferences preferences(_file);
  preferences.SetNumber("early", 1);
  preferences.EndFrame(10);
  EXPECT_TRUE(Preferences(_file).Has("early"));
  preferences.SetNumber("late", 1);
  preferences.EndFrame(10.9);
  EXPECT_FALSE(Preferences(_file).Has("late"));
  preferences.EndFrame(11);
  EXPECT_TRUE(Preferences(_file).Has("late"));
}

TEST_F(PreferencesTest, KeepCopiesOfDamagedFiles) {
  const std::string truncated = "{\"level\": 3, ", otherFormat = "[1]";
  const std::string invalidNumber = "{\"level\": 3, \"big\": 99999999999}";
  std::filesystem::create_directories(_folder);
  for (const std::string& content : {truncated, otherFormat, invalidNumber}) {
    std::ofstream(_file) << content;
    test::LogWatch log;
    log.Expect("damaged preferences");
    Preferences preferences(_file);
    EXPECT_EQ(preferences.Has("level"), content == invalidNumber) << content;
    preferences.SetNumber("new", 1);
    EXPECT_TRUE(preferences.Flush());
  }
  EXPECT_EQ(base::ReadText(_folder / "preferences.json.broken"), truncated);
  EXPECT_TRUE(base::FileExists(_folder / "preferences.json.broken3"));
  EXPECT_EQ(Preferences(_file).GetNumber("level"), 3);
}

TEST_F(PreferencesTest, LoseAtMostOneEntryByADamagedBit) {
  base::Random random(1);
  Preferences intactPreferences(_file);
  std::vector<std::string> keys;
  for (int i = 0; i < 40; ++i) {
    const std::string number = std::to_string(i);
    keys.push_back(number + " and " + number);  // so a single wrong bit can't turn one key into another
    if (i % 2 == 0)
      intactPreferences.SetNumber(keys.back(), i);
    else
      intactPreferences.SetText(keys.back(), R"({"Zoë":[1, "a b"], "c":")" + number + "\n\"}");
  }
  ASSERT_TRUE(intactPreferences.Flush());
  const std::string content = *base::ReadText(_file);
  for (int attempt = 0; attempt < 200; ++attempt) {
    const int bit = random.Range(0, static_cast<int>(8 * content.size()));
    std::string damagedContent = content;
    damagedContent[static_cast<std::size_t>(bit / 8)] ^= static_cast<char>(1 << bit % 8);
    std::filesystem::remove_all(_folder);
    base::WriteFileSafely(_file, damagedContent);
    test::LogWatch log;
    if (!nlohmann::json::accept(damagedContent)) log.Expect("damaged preferences");
    const Preferences damagedPreferences(_file);
    const auto lostEntries = std::ranges::count_if(keys, [&](const std::string& key) {
      return damagedPreferences.GetText(key) != intactPreferences.GetText(key) ||
             damagedPreferences.GetNumber(key) != intactPreferences.GetNumber(key);
    });
    EXPECT_LE(lostEntries, 1) << "bit " << bit;
  }
}

// Kills a process at different moments while it writes one version of the preferences after another. The next
// process must read a complete version, which must not be older than the last one that was reported as
// written.
class KilledProcessTest : public PreferencesTest {
 protected:
  // Writes one version of the preferences after another, and reports the number of each version that has been
  // written.
  [[noreturn]] void WriteVersionsForever(int reportPipe) {
    Preferences preferences(_file);
    for (int version = preferences.GetNumber("first").value_or(0) + 1;; ++version) {
      preferences.SetNumber("first", version);
      preferences.SetText("filling", _filling + std::to_string(version));
      preferences.SetNumber("last", version);
      if (!preferences.Flush() || write(reportPipe, &version, sizeof version) != sizeof version) _exit(1);
    }
  }
  // Starts a process that writes preferences, kills it after a while, and returns the last version that it
  // has reported.
  int WriteUntilKilled(useconds_t microseconds) {
    int reportPipe[2];
    if (pipe(reportPipe) != 0) throw std::runtime_error("no pipe");
    const auto& [readEnd, writeEnd] = reportPipe;
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("no process");
    if (process == 0) WriteVersionsForever(writeEnd);
    close(writeEnd);
    int reportedVersion = 0;
    EXPECT_EQ(read(readEnd, &reportedVersion, sizeof reportedVersion),
              static_cast<ssize_t>(sizeof reportedVersion));
    usleep(microseconds);
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    for (int nextVersion = 0; read(readEnd, &nextVersion, sizeof nextVersion) == sizeof nextVersion;)
      reportedVersion = nextVersion;
    close(readEnd);
    return reportedVersion;
  }

  const std::string _filling = std::string(50'000, 'x');
};

TEST_F(KilledProcessTest, LeavesACompleteVersionOfThePreferences) {
  for (useconds_t attempt = 0; attempt < 40; ++attempt) {
    const int reportedVersion = WriteUntilKilled(attempt * 97);
    const Preferences preferences(_file);
    const int version = preferences.GetNumber("first").value_or(0);
    EXPECT_GE(version, reportedVersion);
    EXPECT_EQ(preferences.GetNumber("last"), version);
    EXPECT_EQ(preferences.GetText("filling"), _filling + std::to_string(version));
  }
  EXPECT_FALSE(base::FileExists(_folder / "preferences.json.broken"));
}

}  // namespace
}  // namespace engine
