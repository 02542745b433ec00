// Packs a folder into a package, unpacks a package, or lists its files.
#include <cstdio>
#include <map>

#include "base/command_line.h"
#include "base/text.h"
#include "base/vdr/vdr_package_parser.h"
#include "base/vdr/vdr_packer.h"

using namespace base;

namespace {
constexpr const char* Usage = R"(Usage:
  vdrpacker pack FOLDER PACKAGE [plain]   packs a folder; 'plain' leaves the files uncompressed
  vdrpacker gather LIST PACKAGE [plain]   packs the files in LIST, which has lines PATH-IN-PACKAGE=FILE
  vdrpacker unpack PACKAGE FOLDER
  vdrpacker list PACKAGE
  vdrpacker -i FOLDER -o FOLDER -c LIST   packs the files listed in a "vdr_content.json" into NAME.vdr
)";

// Prints the reason and returns the exit code.
int Fail(const std::string& reason) {
  std::printf("%s\n", reason.c_str());
  return 1;
}

// Packs the files that are listed in a "vdr_content.json".
int PackByContentList(const std::string& listFile, const Path& sourceFolder, const Path& packageFolder) {
  const auto text = ReadText(listFile);
  const auto content = text ? VdrContentData::FromJson(*text) : std::nullopt;
  if (!content) return Fail("cannot read the list " + listFile);
  const Path package = packageFolder / (content->package_name + ".vdr");
  std::string error;
  return WriteVdrPackage(*content, sourceFolder, package, error) ? 0 : Fail(error);
}

// Packs files from different folders. Each line of the list has the form PATH-IN-PACKAGE=FILE.
int PackListedFiles(const Path& listFile, const Path& package, bool mustCompress) {
  const auto text = ReadText(listFile);
  if (!text) return Fail("cannot read the list " + listFile.string());
  std::map<std::string, Path> files;
  for (const std::string& line : Split(*text, '\n')) {
    const std::size_t separator = line.find('=');
    if (separator != std::string::npos) files[line.substr(0, separator)] = line.substr(separator + 1);
  }
  std::string error;
  return PackFiles(files, package, mustCompress, error) ? 0 : Fail(error);
}

int PrintFiles(const VDRPackageParser& package) {
  const auto content = package.FindContent();
  if (!content) return Fail("cannot list the files, because their names are missing or damaged");
  for (const VdrContentResource& resource : content->resources) {
    const auto bytes = package.ResourceBytes(resource.name);
    std::printf("%10zu  %08x  %s\n", bytes ? bytes->size() : 0, HashValue(resource.name),
                resource.path.c_str());
  }
  return 0;
}

// Runs `pack` or `gather`.
int CreatePackage(const std::vector<std::string>& arguments) {
  const std::string &command = arguments[0], &source = arguments[1], &package = arguments[2];
  const bool mustCompress = !(arguments.size() == 4 && arguments[3] == "plain");
  if (command == "gather") return PackListedFiles(source, package, mustCompress);
  std::string error;
  return PackFolder(source, package, mustCompress, error) ? 0 : Fail(error);
}

// Runs the command with the options -i, -o and -c, which can be in any order.
int CreatePackageByOptions(const std::vector<std::string>& arguments) {
  std::map<std::string, std::string> options{
      {arguments[0], arguments[1]}, {arguments[2], arguments[3]}, {arguments[4], arguments[5]}};
  return PackByContentList(options["-c"], options["-i"], options["-o"]);
}

// Runs `unpack` or `list`.
int ReadPackage(const std::vector<std::string>& arguments) {
  VDRPackageParser package;
  if (!package.Initialize(Path(arguments[1]))) return Fail("not a valid package: " + arguments[1]);
  if (arguments[0] == "list") return PrintFiles(package);
  return package.UnpackByContentFile(arguments[2]) ? 0 : Fail("cannot unpack into " + arguments[2]);
}
}  // namespace

int main(int argumentCount, char** argumentArray) {
  if (IsHelpRequested({argumentArray + 1, argumentArray + argumentCount})) {
    std::fputs(Usage, stdout);
    return 0;
  }
  const std::vector<std::string> arguments(argumentArray + 1, argumentArray + argumentCount);
  const std::string command = arguments.empty() ? "" : arguments[0];
  const std::size_t count = arguments.size();
  if ((command == "pack" || command == "gather") && count >= 3) return CreatePackage(arguments);
  if (command.starts_with('-') && count == 6) return CreatePackageByOptions(arguments);
  if (command == "unpack" && count == 3) return ReadPackage(arguments);
  if (command == "list" && count == 2) return ReadPackage(arguments);
  return Fail(Usage);
}
