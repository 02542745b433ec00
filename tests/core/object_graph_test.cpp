#include "core/legacy/object_graph.h"

#include <gtest/gtest.h>

namespace core {
namespace {

base::Bytes FromHex(std::string_view hex) {
  base::Bytes bytes;
  std::string byteDigits;
  for (const char character : hex) {
    if (character == ' ') continue;
    byteDigits += character;
    if (byteDigits.size() < 2) continue;
    bytes.push_back(static_cast<std::uint8_t>(std::stoi(byteDigits, nullptr, 16)));
    byteDigits.clear();
  }
  return bytes;
}

const std::string Header = "00 01000000 FFFFFFFF 01000000 00000000";  // the root is record 1

// A saved stack with a capacity of two. It contains one object of the class "B", which has an id and an array
// of three bytes. The array is stored after the object.
const std::string SavedStack =
    Header +
    "0C 02000000 04 47616D65"                                  // library 2 "Game"
    "04 01000000 05 537461636B 02000000"                       // system class "Stack", 2 members
    "06 5F6172726179 05 5F73697A65 03 00 02 42 5D 08"          // "_array" of system class "B]", "_size" int
    "09 03000000 01000000"                                     // reference to record 3, size 1
    "07 03000000 00 01000000 02000000 04 01 42 02000000"       // array of 2 × class "B"
    "09 04000000 0D 01"                                        // record 4, one null
    "05 04000000 01 42 02000000"                               // class "B", 2 members
    "13 3C49643E6B5F5F4261636B696E674669656C64 05 43656C6C73"  // "<Id>k__BackingField", "Cells"
    "00 07 08 02 02000000"                                     // int, bytes; library 2
    "07000000 09 05000000"
    "0F 05000000 03000000 02 01 02 FF"  // three bytes
    "0B";

TEST(ObjectGraph, ReadsWhatEarlierVersionsWrote) {
  std::string failure;
  const auto graph = ReadObjectGraph(FromHex(SavedStack), &failure);
  ASSERT_TRUE(graph) << failure;
  EXPECT_EQ(graph->ToText(), R"([{"$class":"B","Id":7,"Cells":[1,2,255]}])");
}

TEST(ObjectGraph, RestoresWhatItHasWritten) {
  const std::string text =
      R"([{"$class":"Board","Id":1,"Cells":[1,2,3],"Name":"é","Big":5000000000,"Share":0.5,"On":true,"None":null},)"
      R"({"$class":"Board","Id":2,"Cells":[],"Name":"","Big":1,"Share":1,"On":false,"None":[[1],[2]]}])";
  EXPECT_EQ(ReadObjectGraph(WriteObjectGraph(*Json::Parse(text)))->ToText(), text);
}

TEST(ObjectGraph, RejectsIncompleteBytes) {
  const base::Bytes complete = FromHex(SavedStack);
  for (std::size_t size = 0; size + 1 < complete.size(); ++size) {
    const auto graph = ReadObjectGraph(std::span(complete).first(size));
    EXPECT_FALSE(graph) << size;
  }
}

TEST(ObjectGraph, ReadsDamagedBytesWithoutACrash) {
  const base::Bytes intact = FromHex(SavedStack);
  for (std::size_t position = 0; position < intact.size(); ++position)
    for (const int changedBits : {0x01, 0x80, 0xFF}) {
      base::Bytes damaged = intact;
      damaged[position] ^= static_cast<std::uint8_t>(changedBits);
      ReadObjectGraph(damaged);  // the result doesn't matter
    }
}

// Returns the records of thirty nested lists in hexadecimal notation. Each list contains ten references to
// the next one, which makes 10^30 values.
std::string CreateHexOfExponentiallyManyValues() {
  constexpr int Lists = 30, ReferencesPerList = 10;
  const std::string listRecord = "10", referenceRecord = "09", textRecord = "06", endRecord = "0B";
  const auto toHex = [](int number) {
    char text[12];
    std::snprintf(text, sizeof text, "%02X000000", number);
    return std::string(text);
  };
  std::string records;
  for (int id = 1; id <= Lists; ++id) {
    const int nextId = id + 1;
    records += listRecord + toHex(id) + toHex(ReferencesPerList);
    for (int i = 0; i < ReferencesPerList; ++i) records += referenceRecord + toHex(nextId);
  }
  const std::string emptyText = textRecord + toHex(Lists + 1) + "00";
  return records + emptyText + endRecord;
}

TEST(ObjectGraph, RejectsMaliciousBytes) {
  const std::string listThatContainsItself = "10 01000000 01000000 09 01000000 0B";
  const std::string hugeListOfNulls = "10 01000000 FFFFFF7F 0E FFFFFF7F 0B";
  const std::string hugeArrayWithoutData = "0F 01000000 FFFFFF7F 08 00000000 0B";
  const std::pair<std::string, std::string> cases[] = {
      {listThatContainsItself, "nested too deeply or cyclic"},
      {hugeListOfNulls, "too large"},
      {hugeArrayWithoutData, "unexpected end of the data"},
      {CreateHexOfExponentiallyManyValues(), "too large"}};
  for (const auto& [hex, expectedError] : cases) {
    std::string error;
    EXPECT_FALSE(ReadObjectGraph(FromHex(Header + hex), &error));
    EXPECT_EQ(error, expectedError);
  }
}

}  // namespace
}  // namespace core
