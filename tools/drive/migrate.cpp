#include "tools/drive/migrate.h"

#include "app/sudoku_project_context.h"
#include "base/number_text.h"
#include "features/migration/feature.h"
#include "tools/drive/hand.h"

namespace drive {

std::string ImportOldFiles(engine::Engine& engine, std::string_view arguments) {
  constexpr int MaxFrames = 120 * 60;
  const std::string_view name = arguments.substr(0, arguments.find(' '));
  const std::string_view folder = base::Trim(arguments.substr(name.size()));
  if ((name != "android" && name != "ios") || folder.empty()) return "usage: migrate android|ios DIR";

  const auto result = std::make_shared<std::optional<std::string>>();
  const migration::ImportRequest request{
      name == "ios" ? migration::OldApplication::Ios : migration::OldApplication::Android, folder,
      [result](const auto& failure) { *result = failure ? "the import failed: " + *failure : ""; }};
  const auto importBeforeAwards = [request](core::Binding& project, migration::ContinueStart continueStart) {
    migration::Import(project, request, std::move(continueStart));
  };
  if (!core::ProjectContext::Get<app::SudokuProjectContext>().InterruptStartBefore("awards",
                                                                                   importBeforeAwards))
    return "migrate must be the first command";
  for (int frame = 0; frame < MaxFrames && !*result; ++frame) PassTime(engine, FrameSeconds);
  return result->value_or("the game did not finish the import in time");
}

}  // namespace drive
