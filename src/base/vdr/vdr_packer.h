// Creates packages from folders, files or data in memory. If a function fails, it returns false and stores
// the reason in `message`.
#pragma once

#include <map>

#include "base/files.h"
#include "base/vdr/vdr_content.h"

namespace base {

// Creates the content list of a folder. The list also contains itself unless `skipContentFile` is true. Files
// and folders are sorted by name, so that the same folder always results in the same package.
VdrContentData DescribeFolder(const Path& folder, bool skipContentFile = false);

// Packs the files that are listed in `content`. If the file "vdr_content.json" is one of them, it is created
// from `content` instead of being read from the folder. Fails if a file is missing or two names have the same
// hash, for example.
bool WriteVdrPackage(const VdrContentData& content, const Path& folder, const Path& package,
                     std::string& message);

bool PackFolder(const Path& folder, const Path& package, bool compress, std::string& message);
// Packs files from different folders. The keys of `files` are their paths in the package.
bool PackFiles(const std::map<std::string, Path>& files, const Path& package, bool compress,
               std::string& message);
// Packs data from memory, without a content list. The keys of `resources` are their names.
bool PackResources(const std::map<std::string, Bytes>& resources, const Path& package, bool compress,
                   std::string& message);

}  // namespace base
