#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/data/SplitInfo.h"
#include "game/foundation/time/DateTime.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/ItemName.h"
#include "game/session/Platforms.h"

namespace {

struct QualityColor {
    const char* name;
    int red, green, blue;
};

/// From the lowest quality to the highest.
constexpr QualityColor qualityColors[] = {
    {"white", 255, 255, 255}, {"green", 0, 255, 0},   {"blue", 0, 187, 255},
    {"purple", 204, 0, 255},  {"gold", 255, 204, 34}, {"red", 255, 0, 0},
};

/// Adds `piece` wherever `word` stands in the text, except where another piece lies already.
void AddPieces(std::u16string_view text, std::u16string_view word, const SplitInfo& piece,
               Dictionary<int, SplitInfo>& pieces) {
    if (word.empty()) return;
    for (std::size_t found = text.find(word); found != text.npos; found = text.find(word, found + word.size())) {
        const int start = static_cast<int>(found);
        const auto overlaps = [&](const auto& other) {
            return other.key < start + piece.m_iLength && start < other.key + other.value.m_iLength;
        };
        if (std::ranges::none_of(pieces, overlaps)) pieces[start] = piece;
    }
}

} // namespace

std::string CommonData::GetLanguageMapping(std::string_view systemLanguage, std::string_view systemLocale) {
    return mLanguageSetting.GetValue(systemLanguage, systemLocale, "Language",
                                     mLanguageSetting.GetValue("en", "", "Language", ""));
}

bool CommonData::GetLanguageProfile(std::string_view language, std::string& content, std::string& spriteName) {
    const TableRow profile = mLanguageProfile.Row(language);
    content = profile.Get("Label", "");
    spriteName = profile.Get("Sprite", "");
    return static_cast<bool>(profile);
}

std::string CommonData::GetLanguageString(const std::string& data) {
    const Result<Value> json = parseJson(data);
    if (!json || !json->isMap()) return data;
    const Value* text = json->map().find(Translations::language());
    if (!text) text = json->map().find("zh-TW");
    return text ? text->text() : data;
}

void CommonData::GetSplitDict(std::string_view content, Dictionary<int, SplitInfo>& pieces) {
    const List<int>& currencies = m_currencyItems.Get(mItemTable, [this](List<int>& ids) {
        for (const int id : mItemTable.GetIDList())
            if (mItemTable.GetValue(id, "Item_Type", ItemType::None) == ItemType::None) ids.add(id);
    });
    const std::u16string text = toUnits(content);
    for (const int id : currencies) {
        const std::u16string name = toUnits(ItemName(concat(id)).Name());
        AddPieces(text, name, SplitInfo(static_cast<int>(name.size()), mItemTable.GetValue(id, "Item_Icon", "")),
                  pieces);
    }
    AddPieces(text, u"\n", SplitInfo(true, 1), pieces);

    List<int> positions = pieces.keys();
    std::ranges::sort(positions);
    Dictionary<int, SplitInfo> ascending;
    for (const int position : positions) ascending[position] = pieces.at(position);
    pieces = std::move(ascending);
}

List<TableContent> CommonData::GetVideoSubtitle(std::string_view movie) {
    List<TableContent> subtitles;
    for (const TableRow& row : mSubtitle.GetDataList(movie)) {
        TableContent& subtitle = subtitles.add({});
        for (const char* label : {"StartTime", "EndTime", "ContentID"}) subtitle[label] = row.Get(label, "");
    }
    return subtitles;
}

bool CommonData::checkBanTextName(std::string_view name) const {
    if (name.empty() || containsText(name, " ")) return true;
    const bool hasPunctuation = name.find_first_of("\",") != name.npos;
    for (const auto& [word, values] : mBanTextName.m_mapData)
        if (!word.empty() && (hasPunctuation || containsText(name, word))) return true;
    return false;
}

std::string CommonData::CheckBanText(std::string text) {
    for (int length = unitCount(text); length >= 1; --length)
        for (const std::string& word : mBanTextTalk.GetValueList<std::string>(length, "BanText"))
            if (!word.empty() && word != " " && containsText(text, word))
                text = replaceAll(text, word, std::string(length, '*'));
    return text;
}

std::string CommonData::GetSystemName() {
    std::string name;
    for (const int part : {1, 2})
        if (const int choices = mSystemNameTable.GetIDCount(part))
            name += mSystemNameTable.GetValue(part, Random::shared().range(0, choices), "Content", "");
    return name;
}

std::string CommonData::GetHeroRankColorString(int rank) {
    if (rank < 1 || rank > 11) return "gold";
    if (rank >= 7) return "purple";
    if (rank >= 4) return "blue";
    return rank >= 2 ? "green" : "white";
}

std::string CommonData::GetHeroStarColorString(int stars) {
    const int starRank = Hero::StarRank(stars);
    return starRank >= 0 && starRank <= 3 ? qualityColors[starRank].name : "gold";
}

std::string CommonData::GetItemRankColorString(int rank) {
    return rank >= 1 && rank <= std::ssize(qualityColors) ? qualityColors[rank - 1].name : "";
}

void CommonData::GetColorRGB(std::string_view colorName, int& red, int& green, int& blue) {
    QualityColor found{};
    for (const QualityColor& color : qualityColors)
        if (color.name == colorName) found = color;
    red = found.red;
    green = found.green;
    blue = found.blue;
}

Color CommonData::GetColor(std::string_view colorName) {
    int red, green, blue;
    GetColorRGB(colorName, red, green, blue);
    return Color::fromBytes(red, green, blue);
}

std::string CommonData::GetColorString(std::string_view colorName) {
    int red, green, blue;
    GetColorRGB(colorName, red, green, blue);
    return formatText("[{0:X2}{1:X2}{2:X2}]", red, green, blue);
}

std::string CommonData::PaymentToString(Platforms platform) {
    switch (platform) {
    case Platforms::GooglePlay: return "5000672";
    case Platforms::Hami: return "5000673";
    case Platforms::TWM: return "5000674";
    default: return "5000671";
    }
}

List<std::string> CommonData::PaymentToString(const List<Platforms>& platforms) {
    List<std::string> codes;
    for (const Platforms platform : platforms) codes.add(PaymentToString(platform));
    return codes;
}

DateTime CommonData::JustTimestampToDatetime(std::int64_t seconds) {
    return DateTime(1970, 1, 1) + TimeSpan::fromSeconds(seconds);
}
