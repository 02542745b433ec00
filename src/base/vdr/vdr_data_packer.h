// Creates packages with the separate program `vdrpacker`. Currently unused: vdr_packer.h does the same
// without another program.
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
  bool _skipContentFile;
};

}  // namespace base
