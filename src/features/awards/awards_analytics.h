// Sends award-related analytics events, and reports errors that were handled. Enum values are sent by name.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/enum_names.h"

namespace awards {

enum class AwardsActions { back, dc_calendar, retry };
constexpr auto NamesOf(AwardsActions) {
  using enum AwardsActions;
  return base::EnumNames<AwardsActions>({{back, "back"}, {dc_calendar, "dc_calendar"}, {retry, "retry"}});
}
enum class ToastType { offline, error };
constexpr auto NamesOf(ToastType) {
  return base::EnumNames<ToastType>({{ToastType::offline, "offline"}, {ToastType::error, "error"}});
}
enum class AwardsLoadFailReason { server = 1, disk_space, config_error, content };
constexpr auto NamesOf(AwardsLoadFailReason) {
  using enum AwardsLoadFailReason;
  return base::EnumNames<AwardsLoadFailReason>(
      {{server, "server"}, {disk_space, "disk_space"}, {config_error, "config_error"}, {content, "content"}});
}
enum class GameHandledException {
  no_data,
  invalid_value,
  parse_error,
  serialize_error,
  no_file,
  read_exception,
  write_exception,
  download_error
};
constexpr auto NamesOf(GameHandledException) {
  using enum GameHandledException;
  return base::EnumNames<GameHandledException>({{no_data, "no_data"},
                                                {invalid_value, "invalid_value"},
                                                {parse_error, "parse_error"},
                                                {serialize_error, "serialize_error"},
                                                {no_file, "no_file"},
                                                {read_exception, "read_exception"},
                                                {write_exception, "write_exception"},
                                                {download_error, "download_error"}});
}

struct Analytics {
  static void Open();
  static void Action(AwardsActions action);
  static void DownloadSuccess(int eventUid, int time1s, std::int64_t diskSpaceBytes);
  static void DownloadError(int eventUid, AwardsLoadFailReason reason, const std::string& message,
                            int time1s);
  static void ToastShow(ToastType type);
  static void SendGameHandledException(std::string_view source, GameHandledException reason,
                                       const std::optional<std::string>& object = {},
                                       const std::optional<std::string>& message = {});
};

}  // namespace awards
