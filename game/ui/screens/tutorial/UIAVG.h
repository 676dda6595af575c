#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class TableRow;

/// The story box. It plays one *talk*, the rows of an id in the table "AVG2": each line is typed beside its speaker's
/// figure, a tap hurries it or brings the next, and a button skips them all. A talk may be a bubble instead, which
/// waits for nothing and stays until it is hidden.
///
/// It is no window and runs on the real clock, so it works over a battle that stands still. When a talk has ended the
/// box stays on show: its owner hides it or starts the next.
class UIAVG : public Component {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UIAVG";

    enum class ESide { BottomLeft, BottomRight };
    /// When a talk's callback runs.
    enum class Ending { whenReadOrDestroyed, whenRead };

    /// A line of a talk, with its texts translated.
    struct AVGTableData {
        std::string name, text, voice;
        int sideL = 0, sideR = 0; ///< rows of "AVGModelSetting"; 0 for no figure
        int eSide = 0;            ///< the text stands to the right for 0, to the left for 1, and otherwise stays
    };
    /// A row of "AVGModelSetting": a figure, and how it stands on either side.
    struct AVGModelData {
        std::string modelName;
        bool full = false; ///< as high as the screen
        float leftRelativeOffset = 0, rightRelativeOffset = 0;
        bool leftReversion = false, rightReversion = false;
    };

    /// A new box, hidden, in front of the models below `parent`.
    static Ref<UIAVG> GetStoryBox(const Ref<SceneObject>& parent);
    static bool IsBubble(int talkID);
    static AVGModelData GetAVGModelData(int pictureID);

    /// Starts a talk; a bubble's callback runs at once. A `depthBase` of 0 leaves the box at its depth.
    /// For a talk without lines the player is told, the box is destroyed, and the callback runs.
    void Init(int talkID, const Action& callback, int depthBase, Ending type);
    /// Abandons a talk that is under way, without its callback.
    void Hide();
    void Show();
    void OnClose() { object().setActive(false); }
    void UseDestroy() { object().destroy(); }

    Ref<Panel> uipanel() const;
    void SetDepth(int depth);
    /// A figure is on show.
    bool ModleActive() const;

    Ref<Button> _skip_Btn, _confirm_Btn;
    Ref<Label> _main_Name, _main_Text2;
    /// Its parent is the bubble's sprite.
    Ref<Label> _message_Text;
    Ref<SceneObject> _text_UI, _message_UI, _backMask, _backplane;
    /// The parent of the figures, and the sign that a line is complete.
    Ref<SceneObject> _figures, _nextMark;
    /// Where the text stands.
    Ref<Anchor> _bottomPosition;
    float second = 0.05f; ///< between two ticks of typing
    /// Runs when the box is next hidden.
    Action _callback2;

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;
    void update() override;

    void LoadData(int talkID);
    void ShowBubble(const TableRow& firstRow);
    void SetMessageText(std::string_view message);
    void Setting(const AVGTableData& line);
    void Show(int pictureID, ESide side);
    Ref<Picture> GetModel(const std::string& name);

    void StartLine();
    void PlayTextAction();
    /// Types one character or markup tag; false once the line is complete.
    bool textaction2();
    bool NextWordWraps(std::string_view rest) const;
    void OnConfirm();
    void OnSkip();
    void StopVoice();
    void PlayCallBack();

    List<AVGTableData> _text_Data;
    Dictionary<std::string, Ref<Picture>> models;
    Action _callback;
    Ending _type = Ending::whenRead;

    int _realnumber = 0;           ///< the line that is being typed, or comes next
    std::size_t _stringnumber = 0; ///< the bytes of it that have been typed
    std::string text;              ///< what shows of it
    bool actionplay = false;       ///< it is being typed
    float play_wait_second = 0, startTime = 0;
    std::string voicetext;
    float voicedelay = 0;
};
