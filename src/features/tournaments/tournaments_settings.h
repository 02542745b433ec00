// The tournament settings, read from assets/config/tournaments.xml.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/fields.h"
#include "features/tournaments/wire/kinds.h"

namespace tournaments {

// The award for a trophy, for games that define their own awards. Currently unused, because the server
// chooses the awards.
struct AwardInfo {
  std::string resourceId;
  TrophyType type = TrophyType::None;
  LeaderboardType leaderboardType = LeaderboardType::None;

  void Describe(engine::Fields& fields) {
    fields("resourceId", resourceId);
    fields("type", type);
    fields("leaderboardType", leaderboardType);
  }
};

struct TournamentsSettings {
  static constexpr std::string_view RecordName = "TournamentsSettings";

  std::string HashPrefix;  // salt for the signature of requests: 14 characters, shared with the server
  std::string DefaultBundleDataName;  // used if the server chooses no pack
  bool UseSwipeForLeaderboards = false;
  bool UseSpecialIconOnPlayers = false;
  bool TutorialIsStars = true;
  // Drawing order of popups and screens. A negative value means the default order.
  int PopUpSortingOrder = -1;
  int ScreenSortingOrder = -1;
  std::vector<AwardInfo> CustomAwards;

  std::string CalibrationFinishKey = "tournaments_calibration_finish_description_points";
  std::string CalibrationOneLevelLeftKey = "tournaments_calibration_description_1";
  std::string CalibrationManyLevelsLeftKey = "tournaments_calibration_description";
  std::string BannerDescKey = "tournaments_banner_score";
  std::string WidgetCalibrationSingleLevelKey = "tournaments_widget_calibration_1";
  std::string WidgetCalibrationLevelKey = "tournaments_widget_calibration";
  std::vector<std::string> TutorialDescKey{"tournaments_tutorial_description_1",
                                           "tournaments_tutorial_description_2_wordsearch",
                                           "tournaments_tutorial_description_3"};

  std::optional<int> PopUpOrder() const {
    return PopUpSortingOrder >= 0 ? std::optional(PopUpSortingOrder) : std::nullopt;
  }

  void Describe(engine::Fields& fields) {
    fields("salt", HashPrefix);
    fields("defaultBundle", DefaultBundleDataName);
    fields("swipesBetweenBoards", UseSwipeForLeaderboards);
    fields("specialIcon", UseSpecialIconOnPlayers);
    fields("tutorialIsStars", TutorialIsStars);
    fields("popUpOrder", PopUpSortingOrder);
    fields("screenOrder", ScreenSortingOrder);
    fields("customAward", CustomAwards);
    fields("calibrationFinishKey", CalibrationFinishKey);
    fields("calibrationOneLevelLeftKey", CalibrationOneLevelLeftKey);
    fields("calibrationManyLevelsLeftKey", CalibrationManyLevelsLeftKey);
    fields("bannerDescKey", BannerDescKey);
    fields("widgetCalibrationSingleLevelKey", WidgetCalibrationSingleLevelKey);
    fields("widgetCalibrationLevelKey", WidgetCalibrationLevelKey);
    fields("tutorialDescKey", TutorialDescKey);
  }
};

}  // namespace tournaments
