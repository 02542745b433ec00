// With libFuzzer. The first byte of an input chooses the reader; in the end it prints, for each, how many
// inputs it got and how many of them it used.
#include <algorithm>
#include <cstdio>

#include "fuzz/frame/damage.h"
#include "fuzz/frame/readers.h"

namespace {
struct Counted {
  fuzz::Reader reader;
  long inputs = 0;
  long used = 0;
};

std::vector<Counted>& Table() {
  static auto* const table = new std::vector<Counted>;  // is still needed at exit
  return *table;
}

void PrintCounts() {
  for (const auto& [reader, inputs, used] : Table())
    std::printf("%10ld inputs %10ld used  %s\n", inputs, used, reader.name.c_str());
}

void WriteSeeds(const base::Path& corpus) {
  for (std::size_t row = 0; row < Table().size(); ++row) {
    int number = 0;
    for (const std::string& seed : Table()[row].reader.seeds)
      base::WriteFileSafely(corpus / ("seed-" + std::to_string(row) + "-" + std::to_string(++number)),
                            static_cast<char>(row) + seed);
  }
}
}  // namespace

extern "C" {
std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t room);

// A folder as the last argument is the corpus, and gets the seeds.
int LLVMFuzzerInitialize(int* count, char*** words) {
  for (fuzz::Reader& reader : fuzz::Readers()) Table().push_back({std::move(reader)});
  if (const base::Path last = (*words)[*count - 1]; std::filesystem::is_directory(last)) WriteSeeds(last);
  std::atexit(PrintCounts);
  return 0;
}

int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  Counted& row = Table()[data[0] % Table().size()];
  ++row.inputs;
  row.used += row.reader.read({data + 1, size - 1});
  return 0;
}

// Changed bytes test the parser; changed values get past it, but take longer to make. Now and then the seed
// of any reader takes the input's place, or those with the most branches would get nearly all.
std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t room, unsigned seed) {
  base::Random random(seed);
  const auto put = [&](const std::string& content) {
    size = 1 + std::min(content.size(), room - 1);
    std::copy_n(content.begin(), size - 1, data + 1);
  };
  if (size < 2 || fuzz::OneIn(10, random)) {
    data[0] = static_cast<std::uint8_t>(random.Next() % Table().size());
    put(fuzz::AnyOf(Table()[data[0]].reader.seeds, random));
  }
  if (!fuzz::OneIn(8, random)) return 1 + LLVMFuzzerMutate(data + 1, size - 1, room - 1);
  put(fuzz::Damage(base::AsText({data + 1, size - 1}), random));
  return size;
}
}
