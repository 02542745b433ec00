/*
 * Translates the short group names that the A/B controller returns into switches and a number.
 * Nothing is stored here: each method asks the controller again, so an answer can change when new
 * groups arrive. A player who isn't in a test has an empty group, which the feature methods treat
 * as off. The methods must not be called before the first groups have arrived, because the
 * controller then throws.
 */
#include "platform/services/app_specific_ab_test_controller.h"

#include <algorithm>

#include "core/device/screen_utils.h"

namespace platform {

namespace {
constexpr AbTest MathNew{"ab_math_new", {"off", "list", "nolist"}};
constexpr AbTest NumberFirst{"ab_numfirst_new", {"off", "on"}};
constexpr AbTest SudokuOfTheDay{"ab_sudokuoftheday_new", {"off", "on"}};
// The position of a name is the number that DiffProgressType returns, so the order must not
// change: "stars2" is at index 2 and gives 2, "games" gives 3.
constexpr AbTest DiffProgress{"ab_diffprogress_new", {"off", "stars1", "stars2", "games"}};

// Old tests, which identify players who have updated from an older version of the game.
constexpr AbTest NativeEngine{"ab_native_engine",
                              {"off", "old_design_on", "new_design1_on", "new_design2_on"}};
constexpr AbTest NativeEngineV3{"ab_native_engine_v3_new", {"off", "as1", "as2"}};
constexpr AbTest NativeEngineV4{"ab_native_engine_v4_new", {"off", "as1", "as2"}};
constexpr AbTest NativeEngineV5{"ab_native_engine_v5_new", {"off", "off1", "on"}};
constexpr std::array OldEngineTests{AbTest{"ab_native_engine_old", {"native_out", "off", "on"}},
                                    AbTest{"ab_native_engine2_old", {"native_out", "off", "on"}},
                                    AbTest{"ab_native_engine3_old", {"native_out", "off", "on"}}};
constexpr std::array NewerEngineTests{NativeEngine, NativeEngineV3, NativeEngineV4, NativeEngineV5};
// In these tests, only new players were in one of the `GroupsOfNewUsers`.
constexpr std::array TestsWithGroupsOfNewUsers{NativeEngineV3, NativeEngineV4, NativeEngineV5};
// "as1" and "as2" occur in the V3 and V4 tests, "on" only in V5, so one list can serve all three
// tests.
constexpr std::array<std::string_view, 3> GroupsOfNewUsers{"as1", "as2", "on"};
}  // namespace

bool AppSpecificAbTestController::IsMathPuzzleEnabled() const {
  // "nolist" turns on the puzzle without its action list, while "list" turns on both.
  return IsMathPuzzleActionListEnabled() || _ab.GetGroup(MathNew) == "nolist";
}
bool AppSpecificAbTestController::IsMathPuzzleActionListEnabled() const {
  return _ab.GetGroup(MathNew) == "list";
}
bool AppSpecificAbTestController::IsNumberFirstInput2Enabled() const {
  return _ab.GetGroup(NumberFirst) == "on";
}
bool AppSpecificAbTestController::IsSudokuOfTheDayNewEnabled() const {
  return _ab.GetGroup(SudokuOfTheDay) == "on";
}

int AppSpecificAbTestController::DiffProgressType() const {
  const std::string_view group = _ab.GetGroup(DiffProgress);
  const auto position = std::ranges::find(DiffProgress.groups, group);
  // An empty group matches none of the four names, so the search would end at position 4, which
  // isn't a valid type. The check returns 0 instead.
  return group.empty() ? 0 : static_cast<int>(position - DiffProgress.groups.begin());
}

// Tablets and phones leave different traces. On tablets only the group "on" in one of the oldest
// tests marks an old player; "off" and "native_out" don't.
bool AppSpecificAbTestController::IsNewUser() const {
  if (core::ScreenUtils::IsTablet()) {
    const auto isOn = [this](const AbTest& test) { return _ab.GetGroup(test) == "on"; };
    const bool hasPlayedOldVersion = std::ranges::any_of(OldEngineTests, isOn);
    return !hasPlayedOldVersion;
  }

  const auto isInGroupOfNewUsers = [this](const AbTest& test) {
    return std::ranges::count(GroupsOfNewUsers, _ab.GetGroup(test)) > 0;
  };
  // This must come before the next check, which takes membership in any old test as a sign of an
  // old player. A phone player with "as1" in the V4 test would otherwise not count as new.
  if (std::ranges::any_of(TestsWithGroupsOfNewUsers, isInGroupOfNewUsers)) return true;

  // Here even "off" counts: a phone player with "off" in the V3 test isn't new, but one without a
  // group in any of these tests is.
  const auto isInTest = [this](const AbTest& test) { return !_ab.GetGroup(test).empty(); };
  const bool hasPlayedOldVersion =
      std::ranges::any_of(OldEngineTests, isInTest) || std::ranges::any_of(NewerEngineTests, isInTest);
  return !hasPlayedOldVersion;
}

}  // namespace platform
