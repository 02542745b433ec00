/*
 * Writes reports as JSON lines to a temporary file and checks that old ones are dropped and that
 * the home folder is shortened to a tilde.
 */
#include "platform/simulated_device/report_file.h"

#include <gmock/gmock.h>

#include "tests/core/temporary_folder.h"

namespace platform {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

TEST(ReportFile, KeepsTheReportsOfTheLatestSessionsWithinALimit) {
  const core::TemporaryFolder folder;
  const base::Path path = folder.path / "reports.jsonl";
  const std::string longText(50'000, 'x');
  // Each ReportFile object stands for one session. Together the reports exceed 5 MB, so staying
  // below 1.1 MB requires dropping old ones.
  for (int session = 1; session <= 100; ++session) {
    ReportFile(path).Write("test", {{"session", session}, {"text", longText}});
    ASSERT_LT(std::filesystem::file_size(path), 1'100'000u);
  }
  const std::string reports = base::ReadText(path).value();
  for (const char* latest : {R"({"kind":"test","session":100,)", R"({"kind":"test","session":95,)"})
    EXPECT_THAT(reports, HasSubstr(latest));
  // The comma keeps 10 or 100 from matching.
  EXPECT_THAT(reports, Not(HasSubstr(R"("session":1,)")));
}

TEST(ReportFile, HidesTheNameOfTheHomeFolder) {
  const core::TemporaryFolder folder;
  const base::Path path = folder.path / "reports.jsonl";
  ReportFile(path, "/home/anna").Write("test", {{"text", "cannot read /home/anna/saves/xp.dat"}});
  EXPECT_THAT(base::ReadText(path).value(),
              EndsWith("{\"kind\":\"test\",\"text\":\"cannot read ~/saves/xp.dat\"}\n"));
}

}  // namespace
}  // namespace platform
