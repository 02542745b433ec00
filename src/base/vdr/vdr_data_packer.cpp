#include "base/vdr/vdr_data_packer.h"

#include <set>

#include "base/programs.h"
#include "base/vdr/vdr_packer.h"

namespace base {

static bool IsExistingFolder(const Path& path) {
  std::error_code error;
  return std::filesystem::is_directory(path, error);
}

bool VDRDataPacker::CreateVdrDataContentFileData(const Path& dataPath, std::string& message) const {
  message.clear();
  if (!IsExistingFolder(dataPath)) {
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
  const bool isContentListWritten = CreateVdrDataContentFileData(dataPath, message);
  if (!isContentListWritten) return false;
  const auto fail = [&](std::string reason) {
    message = std::move(reason);
    return false;
  };
  if (!IsExistingFolder(packerPath)) return fail("Wrong VdrPacker Directory");
  const Path packer = GetPackerScriptPath(packerPath);
  if (packer.empty()) return fail("Can't Find VdrPacker");
  if (outputPath.empty()) return fail("Output directory was not selected");
  const Path contentList = dataPath / VdrContentData::ContentFile;
  const std::optional<ProgramResult> result =
      RunProgram(packer, {"-i", dataPath.string(), "-o", outputPath.string(), "-c", contentList.string()});
  if (!result) return fail("Can't start VdrPacker");
  return result->exitCode == 0 || fail(result->output);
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
