#include "tools/drive/migrate.h"

#include "app/sudoku_project_context.h"
#include "base/number_text.h"
#include "features/migration/feature.h"
#include "tools/drive/hand.h"

namespace drive {

std::string ImportOldFiles(engine::Engine& engine, std::string_view words) {
  constexpr int MostFrames = 120 * 60;
  const std::string_view name = words.substr(0, words.find(' '));
  const std::string_view folder = base::Trim(words.substr(name.size()));
  if ((name != "android" && name != "ios") || folder.empty()) return "usage: migrate android|ios DIR";

  const auto answer = std::make_shared<std::optional<std::string>>();
  const migration::ImportRequest request{
      name == "ios" ? migration::OldApplication::Ios : migration::OldApplication::Android, folder,
      [answer](const auto& failure) { *answer = failure ? "the import failed: " + *failure : ""; }};
  const auto halt = [request](core::Binding& project, migration::GoOn goOn) {
    migration::Import(project, request, std::move(goOn));
  };
  if (!core::ProjectContext::Get<app::SudokuProjectContext>().HaltBefore("awards", halt))
    return "migrate must be the first command";
  for (int frame = 0; frame < MostFrames && !*answer; ++frame) PassTime(engine, FrameSeconds);
  return answer->value_or("the game did not finish the import in time");
}

}  // namespace drive
