#pragma once
#include "game/assets/GUtFileLoaderBase.h"

namespace GLib {

/// Loads a file from a web server or a folder, under its escaped name. A load belongs to the scene it began in.
class GUtFileLoaderWww : public GUtFileLoaderBase {
public:
    /// Always true. Without `bAsync` it blocks for up to 30 seconds.
    bool Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) override;
    Routine WaitFinish() override;
    void Cancel() override;

protected:
    bool LoadFrom(const std::string& address, FnOnFileLoaded fn, bool bAsync);

private:
    static constexpr float timeOutSeconds = 30;

    void Finish(const Result<std::string>& bytes);
    void Release();

    Ref<Download> m_Www;
    Ref<SceneObject> assistObject;
};

/// The same for a path that is taken as it stands, folders and all.
class GUtFileLoaderHttp : public GUtFileLoaderWww {
public:
    bool Load(const std::string& sPath, FnOnFileLoaded fn, bool bAsync) override;
};

/// Runs a load's routine, and cancels the load when the scene goes.
class WWWAssistLoader : public Component {
public:
    void LoadWWW(const Ref<GUtFileLoaderWww>& loader);

private:
    static const Type description;

    void whenDestroyed() override;

    Ref<GUtFileLoaderWww> m_Loader;
};

} // namespace GLib
