// Makes packages out of folders. `PackFolder` does it all in one call; VDRDataPacker leaves the
// list of names in the folder and the packing to the program `vdrpacker`, as content makers do.
#pragma once

#include <map>

#include "base/files.h"
#include "base/vdr/vdr_content.h"

namespace base {

// The folder's list of names, itself included unless `skipContentFile`. Files and folders in the order
// of their names, so that the same folder always gives the same package.
VdrContentData DescribeFolder(const Path& folder, bool skipContentFile = false);

// Puts the listed files of a folder into a package; the list itself is written from `content`. False
// with the reason when a file is missing or two files would have one name.
bool WriteVdrPackage(const VdrContentData& content, const Path& folder, const Path& package,
                     std::string& message);

bool PackFolder(const Path& folder, const Path& package, bool compress, std::string& message);
// Files from anywhere, by the path that each is to have in the package.
bool PackFiles(const std::map<std::string, Path>& files, const Path& package, bool compress,
               std::string& message);
// Bytes by name, without a list of names.
bool PackResources(const std::map<std::string, Bytes>& resources, const Path& package, bool compress,
                   std::string& message);

class VDRDataPacker {
 public:
  explicit VDRDataPacker(bool skipContentFile = false) : _skipContentFile(skipContentFile) {}

  // Writes "vdr_content.json" into the folder.
  bool CreateVdrDataContentFileData(const Path& dataPath, std::string& message) const;
  // That, and the package: `packerPath` is the folder of the program that makes it in `outputPath`.
  bool PackData(const Path& packerPath, const Path& dataPath, const Path& outputPath,
                std::string& message) const;
  // The program "vdrpacker" in that folder, whatever its extension; empty when there is none.
  static Path GetPackerScriptPath(const Path& folder);

 private:
  bool _skipContentFile;
};

}  // namespace base
