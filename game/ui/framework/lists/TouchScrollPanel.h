#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Shows data a page at a time in the clipping panel on its object, and turns the pages by swipes. Two pages exist:
/// the shown one and its neighbour, which exchange their items when a turn ends.
class TouchScrollPanel : public Component {
public:
    using Holders = List<Ref<SceneObject>>;
    using Precedes = Callback<bool(const Value& a, const Value& b)>;

    struct Properties {
        Ref<SceneObject> itemTemplate;
        Ref<SceneObject> pageIdxLabelTemplate; ///< none for no page number
        float pageDistance = 0;
        int itemsPerPage = 1;
        ValueList Data;
        Vec3 pageIdxPosition;
        /// Places the holders of one page.
        Callback<void(const Holders&)> layoutCallback;
        /// Fills an item, whose button is to send itself to the panel's operation of that name.
        Callback<void(const Ref<SceneObject>& item, const Value& data, std::string_view handler)> makeItemCallback;
        Callback<void(const Ref<SceneObject>& clicked)> btnClickedCallback;
        Callback<void(TouchScrollPanel&)> scrollPageChanged;
    };

    static Ref<TouchScrollPanel> CreatePanel(const Ref<SceneObject>& parent, const Ref<SceneObject>& panelTemplate,
                                             Properties properties);
    void Initialize(Properties properties);

    const ValueList& Data() const { return prop.Data; }
    /// These two don't redraw: set the page afterwards.
    void SetData(ValueList data);
    void SetSortFunction(Precedes precedes);
    int Page() const { return page; }
    /// A page that doesn't exist gives the first.
    void SetPage(int wanted);

    int ItemsPerPage() const { return prop.itemsPerPage; }
    const Ref<SceneObject>& itemTemplate() const { return prop.itemTemplate; }
    float pageDistance() const { return prop.pageDistance; }
    Ref<Panel> Main() const;
    bool IsEnableDrag() const { return isEnableDrag; }
    void SetIsEnableDrag(bool enabled) { isEnableDrag = enabled; }

    /// Ignored during a drag or a slide.
    void OnBtnClicked(const Ref<SceneObject>& clicked);

    /// These slide; at the end of the data the page slides back.
    void NextPage() { Turn(1); }
    void PrevPage() { Turn(-1); }
    void ResetPage();
    /// Ends a turn.
    void SwitchPage();

    // The steps of a touch. Positions are pixels.
    void Pressed(Vec2 position);
    void Released() { pressed = false; }
    bool GoingToDrag(Vec2 position) const;
    void DragBegin(Vec2 position);
    void OnDragging(Vec2 position);
    void DragEnd();

    /// Takes the shown page's holders out of the clipping panel, to be animated, and puts them back.
    void ExtractItems();
    void CompactItems();

    float dragSensibility = 20;    ///< the pixels that begin a drag
    float dragReactionTime = 0.5f; ///< the seconds of holding that do
    float shiftSpeed = 500;        ///< the pixels a second that turn the page

private:
    static const Type description;

    void update() override;

    Holders MakeHolders(const Ref<SceneObject>& parent, std::string_view suffix);
    void MakePageLabel();
    void ShowPageNumber(int shown);
    bool HasPage(int index) const { return index >= 0 && index <= lastPageIdx; }
    void Fill(const Holders& holders, int index);
    /// `side` is -1 for the page before and 1 for the page after.
    void FillNeighbour(int side);
    void Turn(int side);

    Properties prop;
    Precedes sortFunction;
    Holders itemGroupFirst, itemGroupNext;
    Ref<SceneObject> pageFirst, pageNext;
    int idxNext = -1; ///< the page that the neighbour carries
    int idxFirst = -1;
    Ref<Label> pageIdxLabel;
    int page = 0, lastPageIdx = -1;
    bool isEnableDrag = true, pressed = false, onDragging = false;
    double timeBegin = 0;
    Vec2 posBegin, lastPos;
};
