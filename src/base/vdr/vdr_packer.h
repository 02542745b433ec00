// Creates packages from folders. `PackFolder` does everything in one call. VDRDataPacker only writes the list
// of names into the folder, and then runs the program `vdrpacker` to create the package.
#pragma once

#include <map>

#include "base/files.h"
#include "base/vdr/vdr_content.h"

namespace base {

// Returns a list of the files in the folder. It also contains the list itself, unless `skipContentFile` is
// true. Files and folders are sorted by name, so the same folder always leads to the same package.
VdrContentData DescribeFolder(const Path& folder, bool skipContentFile = false);

// Writes the listed files of a folder into a package. The list itself is created from `content`. If this
// fails, for example because a file is missing or two files would get the same name, it returns false and
// stores the reason in `message`.
bool WriteVdrPackage(const VdrContentData& content, const Path& folder, const Path& package,
                     std::string& message);

bool PackFolder(const Path& folder, const Path& package, bool compress, std::string& message);
// Packs files from different folders. The keys of `files` are the paths in the package.
bool PackFiles(const std::map<std::string, Path>& files, const Path& package, bool compress,
               std::string& message);
// Packs data from memory, without a list of names. The keys of `resources` are the names.
bool PackResources(const std::map<std::string, Bytes>& resources, const Path& package, bool compress,
                   std::string& message);

class VDRDataPacker {
 public:
  explicit VDRDataPacker(bool skipContentFile = false) : _skipContentFile(skipContentFile) {}

  // Writes the list "vdr_content.json" into the folder.
  bool CreateVdrDataContentFileData(const Path& dataPath, std::string& message) const;
  // Writes the list and creates the package in `outputPath`. `packerPath` is the folder of the program
  // `vdrpacker`.
  bool PackData(const Path& packerPath, const Path& dataPath, const Path& outputPath,
                std::string& message) const;
  // Returns the program "vdrpacker" in that folder, with any extension. Returns an empty path if there is
  // none.
  static Path GetPackerScriptPath(const Path& folder);

 private:
  bool _skipContentFile;
};

}  // namespace base
