// Creates packages from folders. `PackFolder` does everything in one call. VDRDataPacker only writes the
// content list into the folder, and leaves the packing to the separate program `vdrpacker`.
#pragma once

#include <map>

#include "base/files.h"
#include "base/vdr/vdr_content.h"

namespace base {

// Creates the content list of a folder. The list also contains itself unless `skipContentFile` is true. Files
// and folders are sorted by name, so that the same folder always results in the same package.
VdrContentData DescribeFolder(const Path& folder, bool skipContentFile = false);

// Packs the files that are listed in `content`. If the file "vdr_content.json" is one of them, it is created
// from `content` instead of being read from the folder. On failure, for example if a file is missing or two
// names have the same hash, returns false and stores the reason in `message`.
bool WriteVdrPackage(const VdrContentData& content, const Path& folder, const Path& package,
                     std::string& message);

bool PackFolder(const Path& folder, const Path& package, bool compress, std::string& message);
// Packs files from different folders. The keys of `files` are their paths in the package.
bool PackFiles(const std::map<std::string, Path>& files, const Path& package, bool compress,
               std::string& message);
// Packs data from memory, without a content list. The keys of `resources` are their names.
bool PackResources(const std::map<std::string, Bytes>& resources, const Path& package, bool compress,
                   std::string& message);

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
