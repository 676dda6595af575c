#pragma once
#include "game/data/bsc/BscData.h"

/// Reads records of animation events in their plain form, `{frame=0.3, IP1=10}, {frame=0.5}`, in which a value can
/// hold neither "," nor "=". Positions count 16-bit units.
class BscTextForm {
public:
    /// Finds the first pair of braces from `stIndex` on. The first of the two logs what is missing.
    static bool ParseFrameDataStartAndEndIndex_(std::u16string_view text, int stIndex, int& dataStIndex,
                                                int& dataEdIndex);
    static bool FindScopeEnd_(std::u16string_view text, int stIndex, int& tagStIndex, int& tafEdIndex);
    /// Whether anything but line breaks, tabs and zeros follows.
    static bool HaveDataToParse_(std::u16string_view text, int stIndex);

    /// Puts the records from `stIndex` to `edIndex`, both included, into `mTempFrameDataStringList`.
    bool ParseFrameDataStringToList_(std::u16string_view text, int stIndex, int edIndex);
    /// Adds one record, given with its braces, to `mTempData`.
    Result<> ParseFrameData_(std::string_view text);

    List<std::string> mTempFrameDataStringList;
    BscData mTempData;
};
