// What the gallery tells analytics, and the failures that the module has dealt with. Enumerators are sent by
// their names.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace awards {

enum class AwardsActions { back, dc_calendar, retry };
enum class ToastType { offline, error };
enum class AwardsLoadFailReason { server = 1, disk_space, config_error, content };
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

inline constexpr std::string_view LogTag = "[Awards]";

}  // namespace awards
