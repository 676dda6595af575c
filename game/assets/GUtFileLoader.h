#pragma once
#include "game/assets/GUtFileLoaderBase.h"

namespace GLib {

/// Loads a file from a folder of the device.
class GUtFileLoaderFile : public GUtFileLoaderBase {
public:
    /// False, and no callback, when there is no such file.
    bool Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) override;
    Routine WaitFinish() override;
    void Cancel() override;
    /// Raises a `Fault` for a folder that doesn't exist.
    void SetWorkingDirectory(std::string directory) override;

private:
    Routine Read(std::string path);
    void Finish(Result<std::string> bytes);

    Routine m_Reading;
};

/// Loads files through whatever kind of loader its owner makes for it, a new one for each file.
class GUtFileLoader : public Object {
public:
    using FnLoaderCreator = Callback<Ref<GUtFileLoaderBase>()>;
    using FnOnFileLoaded = Callback<void(GUtFileLoader& loader, const std::string& error)>;

    bool Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync);
    Routine LoadAndWait(const std::string& sName);

    /// These speak of the last load.
    std::optional<std::string> Context() const { return m_LoaderImpl->Context(); }
    Routine WaitFinish() { return m_LoaderImpl->WaitFinish(); }
    void Cancel() { m_LoaderImpl->Cancel(); }

    FnLoaderCreator CreateLoader; ///< must be set before the first load
    std::string FileName;

private:
    void EventFileLoaded_(GUtFileLoaderBase& loader, const std::string& error);

    Ref<GUtFileLoaderBase> m_LoaderImpl;
    FnOnFileLoaded OnFileLoaded;
};

} // namespace GLib
