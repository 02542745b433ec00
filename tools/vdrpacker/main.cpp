// Packs a folder into a content package, unpacks a package, or lists its files.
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

int Fail(const std::string& reason) {
  std::printf("%s\n", reason.c_str());
  return 1;
}

int PackByList(std::map<std::string, std::string> options) {
  const auto text = ReadText(options["-c"]);
  const auto content = text ? VdrContentData::FromJson(*text) : std::nullopt;
  if (!content) return Fail("cannot read the list " + options["-c"]);
  std::string message;
  const Path package = Path(options["-o"]) / (content->package_name + ".vdr");
  return WriteVdrPackage(*content, options["-i"], package, message) ? 0 : Fail(message);
}

int Gather(const Path& list, const Path& package, bool isPlain) {
  const auto text = ReadText(list);
  if (!text) return Fail("cannot read the list " + list.string());
  std::map<std::string, Path> files;
  for (const std::string& line : Split(*text, '\n'))
    if (const std::size_t sign = line.find('='); sign != std::string::npos)
      files[line.substr(0, sign)] = line.substr(sign + 1);
  std::string message;
  return PackFiles(files, package, !isPlain, message) ? 0 : Fail(message);
}

int List(const VDRPackageParser& package) {
  const auto content = package.FindContent();
  if (!content) return Fail("the package has no list of names");
  for (const VdrContentResource& resource : content->resources) {
    const auto bytes = package.ResourceBytes(resource.name);
    std::printf("%10zu  %08x  %s\n", bytes ? bytes->size() : 0, HashValue(resource.name),
                resource.path.c_str());
  }
  return 0;
}
}  // namespace

int main(int count, char** words) {
  if (IsHelpRequested({words + 1, words + count})) {
    std::fputs(Usage, stdout);
    return 0;
  }
  const std::vector<std::string> arguments(words + 1, words + count);
  const std::string command = arguments.empty() ? "" : arguments[0];
  const bool isPlain = arguments.size() == 4 && arguments[3] == "plain";
  if (command == "gather" && arguments.size() >= 3) return Gather(arguments[1], arguments[2], isPlain);
  if (command == "pack" && arguments.size() >= 3) {
    std::string message;
    return PackFolder(arguments[1], arguments[2], !isPlain, message) ? 0 : Fail(message);
  }
  if (arguments.size() == 6 && command.starts_with('-'))
    return PackByList(
        {{arguments[0], arguments[1]}, {arguments[2], arguments[3]}, {arguments[4], arguments[5]}});

  const bool unpacks = command == "unpack" && arguments.size() == 3;
  if (!unpacks && !(command == "list" && arguments.size() == 2)) return Fail(Usage);
  VDRPackageParser package;
  if (!package.Initialize(Path(arguments[1]))) return Fail("not a valid package: " + arguments[1]);
  if (!unpacks) return List(package);
  return package.UnpackByContentFile(arguments[2]) ? 0 : Fail("cannot unpack into " + arguments[2]);
}
