/*
 * Feeds each stored corpus line to its parser, where bad input may log errors but must not throw.
 */
#include "engine/assets/Folders.h"
#include "engine/net/WebAddress.h"
#include "tests/fuzz/Parsers.h"
#include "tests/support/EngineTest.h"

namespace {

class FuzzCorpusTest : public EngineTest {};

TEST_F(FuzzCorpusTest, EveryParserSurvivesItsCorpus) {
    Log::leastPrinted = static_cast<LogKind>(99);
    for (const auto& [name, parser] : fuzz::parsers) {
        const std::string corpus = *readFile(concat(Folders::content, "/../tests/fuzz/corpus/", name, ".txt"));
        for (const std::string& line : split(corpus, "\n", EmptyPieces::drop))
            EXPECT_NO_THROW(parser(unescapeFormValue(line))) << name << ": " << line;
    }
    // Errors about malformed lines are expected, so they are taken and dropped here.
    takeErrors();
}

} // namespace
