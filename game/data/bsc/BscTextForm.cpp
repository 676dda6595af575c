#include "game/data/bsc/BscTextForm.h"

#include "game/data/bsc/BscDataParser.h"
#include "game/foundation/logging/DebugFight.h"

bool BscTextForm::ParseFrameDataStartAndEndIndex_(std::u16string_view text, int stIndex, int& dataStIndex,
                                                  int& dataEdIndex) {
    const std::size_t opening = text.find(u'{', stIndex);
    if (opening != text.npos && FindScopeEnd_(text, static_cast<int>(opening), dataStIndex, dataEdIndex)) return true;
    DebugFight::Log("ERROR:Parser can't get frame data ", opening == text.npos ? "start" : "end");
    return false;
}

bool BscTextForm::FindScopeEnd_(std::u16string_view text, int stIndex, int& tagStIndex, int& tafEdIndex) {
    int depth = 0;
    for (int i = stIndex; i < std::ssize(text); ++i) {
        if (text[i] == u'{' && depth++ == 0) tagStIndex = i;
        if (text[i] == u'}' && depth-- == 1) {
            tafEdIndex = i;
            return true;
        }
    }
    return false;
}

bool BscTextForm::HaveDataToParse_(std::u16string_view text, int stIndex) {
    return text.find_first_not_of(std::u16string_view(u"\n\r\t\0", 4), stIndex) != text.npos;
}

bool BscTextForm::ParseFrameDataStringToList_(std::u16string_view text, int stIndex, int edIndex) {
    if (stIndex >= edIndex) return false;
    mTempFrameDataStringList.clear();
    int depth = 0, start = stIndex;
    bool added = false;
    for (int i = stIndex; i <= edIndex && i < std::ssize(text); ++i) {
        if (text[i] == u'{') {
            ++depth;
        } else if (text[i] == u'}') {
            if (--depth != 0 || std::exchange(added, true)) continue;
            mTempFrameDataStringList.add(std::string(trim(fromUnits(text.substr(start, i + 1 - start)))));
        } else if (text[i] == u',') {
            added = false;
            if (depth == 0) start = i + 1;
        }
    }
    return true;
}

Result<> BscTextForm::ParseFrameData_(std::string_view text) {
    const auto fail = [](const char* reason) {
        DebugFight::Log(reason);
        return Failure{reason};
    };
    if (text.size() < 2) return fail("Split error");
    const auto record = make<BscFrameData>();
    for (const std::string& pair : split(text.substr(1, text.size() - 2), ",")) {
        const List<std::string> sides = split(pair, "=");
        if (sides.size() != 2) return fail("Split error");
        if (!BscDataParser::ParseFrameData_(trim(sides[0]), trim(sides[1]), *record, false))
            return fail("Parse frame data error");
    }
    mTempData.mFrameDataList.add(record);
    return {};
}
