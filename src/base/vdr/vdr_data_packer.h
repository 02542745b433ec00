// Creates packages with the separate program `vdrpacker`. Currently unused, because the functions in
// vdr_packer.h don't need another program. If a function fails, it returns false and stores the reason in
// `message`.
#pragma once

#include "base/files.h"

namespace base {

class VDRDataPacker {
 public:
  explicit VDRDataPacker(bool skipContentFile = false) : _skipContentFile(skipContentFile) {}

  // Writes the content list "vdr_content.json" into the folder.
  bool CreateVdrDataContentFileData(const Path& dataPath, std::string& message) const;
  // Writes the content list and creates the package in `outputPath`. `packerPath` is the folder that contains
  // the program `vdrpacker`.
  bool PackData(const Path& packerPath, const Path& dataPath, const Path& outputPath,
                std::string& message) const;
  // Returns the path of the program "vdrpacker", with any extension, or an empty path if the folder doesn't
  // contain it.
  static Path GetPackerScriptPath(const Path& folder);

 private:
  static std::optional<std::string> RunPacker(const Path& packerPath, const Path& dataPath,
                                              const Path& outputPath);

  bool _skipContentFile;  // if true, the content list doesn't list itself
};

}  // namespace base
