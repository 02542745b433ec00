// Opens any bytes as a content package and reads every resource, with every kind of reader.
#include "base/vdr/single_resource_vdr_package_parser.h"
#include "base/vdr/vdr_content.h"
#include "base/vdr/vdr_package_parser.h"

using namespace base;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const std::span<const std::uint8_t> bytes(data, size);
  const std::string_view names[] = {"a", "b/c", VdrContentData::ResourceName};
  for (const auto kind : {VdrParserKind::Full, VdrParserKind::CategorizedQuick}) {
    VDRPackageParser parser(kind);
    // Each parser gets its own copy of the bytes. A failure only skips this kind, so the other
    // kind and the parsers below still see the input.
    if (!parser.Initialize(Bytes(bytes.begin(), bytes.end()))) continue;
    parser.FindContent();
    parser.CategoryCount(HashValue("b"));
    for (const std::string_view name : names) parser.ResourceBytes(name);
  }
  // A new parser for each name, so no state passes from one name to the next.
  for (const std::string_view name : names) SingleResourceVdrPackageParser().Initialize(bytes, name);
  return 0;
}
