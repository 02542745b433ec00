#include "base/vdr/vdr_data_packer.h"

#include <set>

#include "base/programs.h"
#include "base/vdr/vdr_packer.h"

namespace base {

bool VDRDataPacker::CreateVdrDataContentFileData(const Path& dataPath, std::string& message) const {
  message.clear();
  if (!IsFolder(dataPath)) {
    message = "Wrong VdrData Directory";
    return false;
  }
  const std::string json = DescribeFolder(dataPath, _skipContentFile).ToJson();
  if (!WriteFileSafely(dataPath / VdrContentData::ContentFile, json))
    message = "Can't write the content file";
  return message.empty();
}

bool VDRDataPacker::PackData(const Path& packerPath, const Path& dataPath, const Path& outputPath,
                             std::string& message) const {
  if (!CreateVdrDataContentFileData(dataPath, message)) return false;
  const std::optional<std::string> error = RunPacker(packerPath, dataPath, outputPath);
  message = error.value_or("");
  return !error;
}

// Returns the reason if the package can't be created, or std::nullopt on success.
std::optional<std::string> VDRDataPacker::RunPacker(const Path& packerPath, const Path& dataPath,
                                                    const Path& outputPath) {
  if (!IsFolder(packerPath)) return "Wrong VdrPacker Directory";
  const Path packer = GetPackerScriptPath(packerPath);
  if (packer.empty()) return "Can't Find VdrPacker";
  if (outputPath.empty()) return "Output directory was not selected";
  const Path contentList = dataPath / VdrContentData::ContentFile;
  const std::optional<ProgramResult> result =
      RunProgram(packer, {"-i", dataPath.string(), "-o", outputPath.string(), "-c", contentList.string()});
  if (!result) return "Can't start VdrPacker";
  return result->exitCode == 0 ? std::nullopt : std::optional(result->output);
}

Path VDRDataPacker::GetPackerScriptPath(const Path& folder) {
  std::error_code error;
  std::set<Path> packers;
  for (std::filesystem::directory_iterator file(folder, error), end; !error && file != end;
       file.increment(error))
    if (FileExists(*file) && file->path().stem() == "vdrpacker") packers.insert(*file);
  return packers.empty() ? Path() : *packers.begin();
}

}  // namespace base
