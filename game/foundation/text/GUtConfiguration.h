#pragma once
#include "game/foundation/Engine.h"

#include <map>

namespace GLib {

/// Settings in blocks; each label holds a list of texts. Names ignore letter case and are kept in upper case, sorted.
///
///     Mode = Release;              # before any header: the default block, whose name is empty
///     [Release]
///     LanguageList = en-US, zh-CN;
///     Title = "Quotes keep blanks, commas; and #";
///
/// Reads and changes go to the current block.
class GUtConfiguration {
public:
    GUtConfiguration() { Empty(); }

    /// Drops every block; the file information stays.
    void Empty();
    /// Adds the entries of a text, at first to the current block; a label that is there already gets more values.
    /// What can't be read is logged with its line. The default block is current afterwards.
    void AppendString(std::string_view str);
    /// Copies all of another's labels. Without `bReplaceOld`, the first that is here already raises a `Fault`.
    bool AppendConfig(const GUtConfiguration& config, bool bFileInfoToo, bool bReplaceOld);

    /// A block that doesn't exist is added.
    void SelectBlock(std::string_view sBlockName);
    const std::string& GetBlockName() const { return m_sBlockName; }
    List<std::string> GetAllBlockName() const;
    int GetLabelSize() const { return static_cast<int>(CurrentBlock().size()); }

    /// The label's first value; false and an empty text when it has none.
    bool Get(std::string_view sLabel, std::string& sParam) const;
    /// The first value, or `def` when there is none. One that doesn't convert raises a `Fault`.
    std::string GetExt(std::string_view sLabel, std::string_view def) const;
    std::string GetExt(std::string_view sLabel, const char* def) const { return GetExt(sLabel, std::string_view(def)); }
    int GetExt(std::string_view sLabel, int def) const;
    float GetExt(std::string_view sLabel, float def) const;
    bool GetExt(std::string_view sLabel, bool def) const;
    /// The same from another block, which is added when missing; the current block stays.
    template<class T> auto GetExt2(std::string_view sBlockname, std::string_view sLabel, const T& def) {
        const BlockVisit visit(*this, sBlockname);
        return GetExt(sLabel, def);
    }
    /// The stored list itself, so changing it changes the configuration; for a missing label, one that isn't stored.
    List<std::string>& GetParams(std::string_view sLabel);
    /// Replaces the first value, or adds the label.
    void Set(std::string_view sLabel, std::string sParam);

    /// These write values without quotes: one that needs them doesn't read back.
    std::string DumpCurrentBlock() const { return DumpBlock(CurrentBlock()); }
    std::string Dump() const;

    // Information about the file, carried along for the owner.

    std::uint32_t m_iFileMode = 0;
    std::string m_sTextExtName, m_sBinaryExtName, m_sFile;

private:
    using Block = std::map<std::string, List<std::string>>;
    class Reader;

    /// Makes a block current for as long as it lives.
    class BlockVisit {
    public:
        BlockVisit(GUtConfiguration& owner, std::string_view block) : owner(owner), previous(owner.m_sBlockName) {
            owner.SelectBlock(block);
        }
        ~BlockVisit() { owner.m_sBlockName.swap(previous); }

    private:
        GUtConfiguration& owner;
        std::string previous;
    };

    static std::string DumpBlock(const Block& block);
    Block& CurrentBlock() { return m_SubConfig.at(m_sBlockName); }
    const Block& CurrentBlock() const { return m_SubConfig.at(m_sBlockName); }

    std::map<std::string, Block> m_SubConfig;
    std::string m_sBlockName;
    List<std::string> m_NoParams;
};

} // namespace GLib
