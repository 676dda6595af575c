#pragma once

/// How a window is opened; combine the flags with `|`.
enum class ShowWindowParam {
    eNone = 0,
    eMask = 1,         ///< the shared mask dims what lies below and takes its touches
    eBack = 2,         ///< with the back button
    eTopframe = 4,     ///< with the top bar
    eMenu = 8,         ///< with the side menu
    eHas3DObject = 16, ///< it shows models, and stays where it was placed along z
    eBlockMenu = 32,   ///< from this window upward the side menu stays hidden
    eBackground = 64,  ///< means nothing: the background follows the scene

    // The usual combinations
    ePage = eMask | eBack,
    eFramedPage = ePage | eTopframe,
    eFullPage = eFramedPage | eMenu,
};

constexpr ShowWindowParam operator|(ShowWindowParam a, ShowWindowParam b) {
    return static_cast<ShowWindowParam>(static_cast<int>(a) | static_cast<int>(b));
}

constexpr bool HasFlag(ShowWindowParam param, ShowWindowParam flag) {
    return (static_cast<int>(param) & static_cast<int>(flag)) != 0;
}
