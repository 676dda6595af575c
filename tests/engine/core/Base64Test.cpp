#include "engine/core/Base64.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Base64, WritesAndReadsEveryLengthOfPadding) {
    const std::pair<std::string, std::string> cases[]{
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foobar", "Zm9vYmFy"}, {{"\xff\0\xfe", 3}, "/wD+"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(*fromBase64(text), bytes);
    }
    for (const char* broken : {"Zg=", "Z===", "Zm 8", "=Zm8"}) EXPECT_FALSE(fromBase64(broken)) << broken;
}
