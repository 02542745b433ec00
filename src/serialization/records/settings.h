// The player's switches, profiles and the choices made on screens, each in a file of its own. Three of
// these files carry payload type 28: only the name of a file tells what it holds.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct GlobalSettingsItemSaveData {
  bool Value = false;
  bool HideInSettingsPanel = false;

  bool operator==(const GlobalSettingsItemSaveData&) const = default;
};

// "global_settings.dat"
struct GlobalSettingsSaveData {
  std::map<std::uint8_t, GlobalSettingsItemSaveData> Settings;  // by SettingsItemType
  int SyncThemeSwitch = 0;                                      // 1: the theme follows the device
  int Theme = 0;                                                // ThemeState
  int IsZendeskMyTicketsButtonActive = 0;                       // 1 once there were support tickets

  bool operator==(const GlobalSettingsSaveData&) const = default;
};

// "game_profile.dat": levels won.
struct GameProfileSaveData {
  bool IsMigrated = false;
  int TotalFinishedLevels = 0;
  int TotalFinishedDcLevels = 0;
  int TotalFinishedMainLevels = 0;
  int TotalFinishedSecretLevels = 0;

  bool operator==(const GameProfileSaveData&) const = default;
};

// "user_profile.dat"
struct UserProfileSaveData {
  bool IsMigrated = false;
  std::string InstallDate;  // a packed date as decimal text; anything else: not recorded
  int LevelAttempt = 0;     // levels started

  bool operator==(const UserProfileSaveData&) const = default;
};

// "style.dat": the font of the board's digits.
struct StyleData {
  int StyleIndex = 0;
  bool IsBadgeShown = false;
  bool IsBubbleShown = false;
  bool IsTutorShown = false;

  bool operator==(const StyleData&) const = default;
};

// "popups_settings.dat"
struct PopupsSaveData {
  std::vector<std::uint8_t> CompletedTutorials;  // GameModes, each once
  std::uint8_t PauseIconId = 0;

  bool operator==(const PopupsSaveData&) const = default;
};

template <>
struct Record<GlobalSettingsItemSaveData> {
  static constexpr RecordInfo Info{.name = "GlobalSettingsItemSaveData", .classId = 4};
  static constexpr std::tuple Fields{Field{1, &GlobalSettingsItemSaveData::Value},
                                     Field{2, &GlobalSettingsItemSaveData::HideInSettingsPanel}};
};

template <>
struct Record<GlobalSettingsSaveData> {
  static constexpr RecordInfo Info{.name = "GlobalSettingsSaveData", .classId = 3, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &GlobalSettingsSaveData::Settings},
                                     Field{2, &GlobalSettingsSaveData::SyncThemeSwitch},
                                     Field{3, &GlobalSettingsSaveData::Theme},
                                     Field{4, &GlobalSettingsSaveData::IsZendeskMyTicketsButtonActive}};
};

template <>
struct Record<GameProfileSaveData> {
  static constexpr RecordInfo Info{.name = "GameProfileSaveData", .classId = 1, .payloadType = 26};
  static constexpr std::tuple Fields{Field{1, &GameProfileSaveData::IsMigrated},
                                     Field{2, &GameProfileSaveData::TotalFinishedLevels},
                                     Field{3, &GameProfileSaveData::TotalFinishedDcLevels},
                                     Field{4, &GameProfileSaveData::TotalFinishedMainLevels},
                                     Field{5, &GameProfileSaveData::TotalFinishedSecretLevels}};
};

// The indices 3, 5 and 6 stand in older files; they are never used again.
template <>
struct Record<UserProfileSaveData> {
  static constexpr RecordInfo Info{.name = "UserProfileSaveData", .classId = 2, .payloadType = 27};
  static constexpr std::tuple Fields{Field{1, &UserProfileSaveData::IsMigrated},
                                     Field{2, &UserProfileSaveData::InstallDate},
                                     Field{4, &UserProfileSaveData::LevelAttempt}};
};

template <>
struct Record<StyleData> {
  static constexpr RecordInfo Info{.name = "StyleData", .classId = 1, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &StyleData::StyleIndex}, Field{2, &StyleData::IsBadgeShown},
                                     Field{3, &StyleData::IsBubbleShown}, Field{4, &StyleData::IsTutorShown}};
};

template <>
struct Record<PopupsSaveData> {
  static constexpr RecordInfo Info{.name = "PopupsSaveData", .classId = 1, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &PopupsSaveData::CompletedTutorials, FieldRule::List},
                                     Field{2, &PopupsSaveData::PauseIconId}};
};

}  // namespace serialization
