#include "tools/drive/migrate.h"

#include "app/sudoku_project_context.h"
#include "base/text.h"
#include "features/migration/feature.h"
#include "tools/drive/hand.h"

namespace drive {

namespace {
// Parses "android DIR" or "ios DIR". Returns std::nullopt if the arguments are invalid.
std::optional<migration::ImportRequest> ParseImportRequest(std::string_view arguments) {
  const std::string_view platform = arguments.substr(0, arguments.find(' '));
  const std::string_view folder = base::Trim(arguments.substr(platform.size()));
  const bool isIos = platform == "ios", isAndroid = platform == "android";
  if ((!isIos && !isAndroid) || folder.empty()) return std::nullopt;
  return migration::ImportRequest{
      .Application = isIos ? migration::OldApplication::Ios : migration::OldApplication::Android,
      .Folder = folder,
      .OnFinished = {}};
}
}  // namespace

std::string ImportOldFiles(engine::Engine& engine, std::string_view arguments) {
  constexpr int MaxFrames = 120 * 60;
  std::optional<migration::ImportRequest> request = ParseImportRequest(arguments);
  if (!request) return "usage: migrate android|ios DIR";

  // An error message, or an empty string on success. std::nullopt until the import has finished.
  const auto result = std::make_shared<std::optional<std::string>>();
  request->OnFinished = [result](const auto& error) {
    *result = error ? "the import failed: " + *error : "";
  };
  const auto importBeforeAwards = [importRequest = *request](core::Binding& project,
                                                             migration::ContinueStart continueStart) {
    migration::Import(project, importRequest, std::move(continueStart));
  };
  auto& game = core::ProjectContext::Get<app::SudokuProjectContext>();
  if (!game.InterruptStartBefore("awards", importBeforeAwards)) return "migrate must be the first command";
  for (int frame = 0; frame < MaxFrames && !*result; ++frame) PassTime(engine, FrameSeconds);
  return result->value_or("the game did not finish the import in time");
}

}  // namespace drive
