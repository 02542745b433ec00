// The player's settings and profiles, and choices that the player has made on some screens. Each record has
// its own file. Three of these files share the payload type 28, so you can only tell them apart by their
// names.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct GlobalSettingsItemSaveData {
  bool Value = false;
  bool HideInSettingsPanel = false;

  bool operator==(const GlobalSettingsItemSaveData&) const = default;
};

// "global_settings.dat": the settings that the player can switch on and off, and the selected theme.
struct GlobalSettingsSaveData {
  std::map<std::uint8_t, GlobalSettingsItemSaveData> Settings;  // by SettingsItemType
  int SyncThemeSwitch = 0;                                      // 1 if the theme follows the device
  int Theme = 0;                                                // ThemeState
  int IsZendeskMyTicketsButtonActive = 0;  // 1 if the player has received messages from the support team

  bool operator==(const GlobalSettingsSaveData&) const = default;
};

// "game_profile.dat": how many levels the player has won.
struct GameProfileSaveData {
  bool IsMigrated = false;
  int TotalFinishedLevels = 0;
  int TotalFinishedDcLevels = 0;
  int TotalFinishedMainLevels = 0;
  int TotalFinishedSecretLevels = 0;

  bool operator==(const GameProfileSaveData&) const = default;
};

// "user_profile.dat": when the game was installed, and how many levels have been started.
struct UserProfileSaveData {
  bool IsMigrated = false;
  // A date in the format of base::ToPackedDate, in decimal. Any other text means that the date is unknown.
  std::string InstallDate;
  int LevelAttempt = 0;  // the number of levels that have been started

  bool operator==(const UserProfileSaveData&) const = default;
};

// "style.dat": the font of the digits on the board, and which hints about this setting the player has already
// seen: a badge, a speech bubble and an animated finger.
struct StyleData {
  int StyleIndex = 0;
  bool IsBadgeShown = false;
  bool IsBubbleShown = false;
  bool IsTutorShown = false;

  bool operator==(const StyleData&) const = default;
};

// "popups_settings.dat": which tutorials the player has completed, and which tip the pause window shows next.
struct PopupsSaveData {
  std::vector<std::uint8_t> CompletedTutorials;  // GameMode numbers without duplicates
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

// Older files contain fields with the indices 3, 5 and 6. Never use these indices for new fields.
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
