/*
 * Writes the text of a template that has an object for each field that a component type wants
 * bound by name. writeComponent() writes the component's own line and sorts its fields: some are
 * settled by a setting on that line, the rest are answered. writeFields() and writeObject() then
 * write an object for each of those and come back to writeComponent() for nested types.
 * Indentation carries the tree, with two spaces a level, so a parent's line must be written before
 * those of its children.
 */
#include "engine/widgets/TemplateDraft.h"

#include "engine/scene/FieldBinder.h"

namespace engine {

namespace {

/// What stands in for a field of that type; "{0}" is the field's name.
struct KitPiece {
    std::string_view type;
    // The template below UI/Kit/ that the object is made from. When it is empty, the object gets
    // no \"from\" and consists of the lines alone.
    std::string_view from;
    // Written one level below the object; their own leading spaces go deeper from there.
    List<std::string_view> lines;
};

// A Button field named \"ok\" becomes \"ok from=UI/Kit/Button\", below it \"Label\", and below
// that \"+ Label text=ok\".
const KitPiece kitPieces[] = {
    {"Label", "Text", {"+ Label text={0}"}},
    {"Button", "Button", {"Label", "  + Label text={0}"}},
    {"Toggle", "CheckBox", {"Label", "  + Label text={0}"}},
    {"TextField", "TextField", {"+ Sprite width=200"}},
    {"Slider", "Slider", {"+ Widget width=200"}},
    {"ScrollBar", "ScrollBar", {"+ Sprite height=100"}},
    {"ScrollView", "ScrollList", {"+ Widget size=200,120"}},
    {"Sprite", "", {"+ Sprite sprite=slot size=56,56"}},
    {"ImageWidget", "", {"+ Sprite sprite=slot size=56,56"}},
    {"Picture", "", {"+ Picture texture=Textures/Emblem size=56,56"}},
};

const KitPiece* kitPieceFor(const Type& type) {
    // Compares the exact name, so a class derived from one of these isn't found here.
    const auto found = std::ranges::find(kitPieces, type.name, &KitPiece::type);
    return found == std::end(kitPieces) ? nullptr : found;
}

bool holdsList(const Member& field) { return field.type->form == ValueType::Form::list; }
// The field, or the list's item, must refer to an object, since its target is dereferenced.
const Type& referredType(const Member& field) { return **(holdsList(field) ? field.type->item : field.type)->target; }

class DraftWriter {
public:
    std::string write(const Type& type, DraftFrame frame) {
        const bool isWindow = frame == DraftFrame::window;
        line(0, concat(type.name, isWindow ? " from=UI/Kit/Window" : ""));
        const List<const Member*> fields = writeComponent(type, 1, frame);
        if (isWindow) lines(1, {"Frame", "  + Sprite size=900,580", "Ribbon/Title", "  + Label text={0}"}, type.name);
        if (fields.empty()) return text;
        lines(1, {"Content", "  + TableLayout perLine=4 gap=12,12 pivot=center cellPivot=center"});
        // Level 2 puts the objects below \"Content\", which stands at level 1, so that its table
        // lays them out.
        writeFields(type, fields, 2);
        return text;
    }

private:
    void line(int level, std::string_view words) { text += concat(std::string(2 * level, ' '), words, "\n"); }
    void lines(int level, const List<std::string_view>& formats, std::string_view name = {}) {
        for (const std::string_view format : formats) line(level, formatText(format, name));
    }

    /// Of the optional fields only the class's own get an object.
    static bool wantsObject(const Type& owner, const Member& field) {
        const bool isInherited = owner.base() && owner.base()->member(field.name);
        return FieldBinder::bindsByName(field) && (field.role == MemberRole::authored || !isInherited);
    }

    /// The part of the window's frame that the field most likely means, or the empty text.
    static std::string_view framePartFor(const Member& field) {
        if (holdsList(field)) return {};
        // Upper and lower case don't matter: a Button named \"btnClose\" is taken for the close
        // button.
        const std::string name = toLower(field.name);
        const std::string_view type = referredType(field).name;
        if (type == "Button" && containsText(name, "close")) return "CloseButton";
        if (type == "Label" && name == "title") return "Ribbon/Title";
        return type == "Panel" && (name == "panel" || name == "m_panel") ? "." : "";
    }

    bool canDraft(const Type& owner, const Type& type) const {
        // A type that contains itself, directly or through others, would be drafted without end.
        // The owner is compared separately because writeFields() enters it into enclosingTypes
        // only after its component is written. If A has a B and B has an A, the inner field
        // becomes \"=none\". Kit pieces and plain objects have no fields drafted, so they are
        // exempt.
        const bool isCircle = &type == &owner || enclosingTypes.contains(&type);
        return kitPieceFor(type) || type.is(typeOf<SceneObject>()) || (type.canCreate() && !isCircle);
    }

    /// Answers the fields that need an object of their name.
    List<const Member*> writeComponent(const Type& type, int level, DraftFrame frame) {
        std::string settings;
        List<const Member*> fields;
        for (const Member& field : type.members()) {
            if (!wantsObject(type, field)) continue;
            const std::string_view framePart = frame == DraftFrame::window ? framePartFor(field) : "";
            if (!framePart.empty()) {
                // A part with the very name of the field is found by that name and needs no
                // setting.
                if (framePart != field.name) settings += concat(" ", field.name, "=", framePart);
            } else if (!canDraft(type, referredType(field))) {
                settings += concat(" ", field.name, holdsList(field) ? "=[]" : "=none");
            } else {
                fields.add(&field);
                if (referredType(field).name == "ScrollView")
                    settings += concat(" ", field.name, "=", viewPaths(field));
            }
        }
        if (type.is(typeOf<Component>())) line(level, concat("+ ", type.name, settings));
        return fields;
    }

    /// The kit's list has its scroll view on a child.
    static std::string viewPaths(const Member& field) {
        // The three paths belong to the \"repeat=3\" in writeFields(); change both together. A
        // list named \"pages\" gives \"pages/0/View,pages/1/View,pages/2/View\".
        return formatText(holdsList(field) ? "{0}/0/View,{0}/1/View,{0}/2/View" : "{0}/View", field.name);
    }

    void writeFields(const Type& owner, const List<const Member*>& fields, int level) {
        enclosingTypes.add(&owner);
        for (const Member* field : fields) {
            if (holdsList(*field)) lines(level, {"{0}", "  + TableLayout flow=vertical gap=4,4"}, field->name);
            // A list has an object of its own to hold the items, so these go one level deeper, the
            // bool counting as 1.
            writeObject(holdsList(*field) ? "{} repeat=3" : field->name, *field, level + holdsList(*field));
        }
        // Takes the owner off again, so that a type is refused only inside itself and not beside
        // it.
        enclosingTypes.removeLast();
    }

    void writeObject(std::string_view head, const Member& field, int level) {
        const Type& type = referredType(field);
        const KitPiece* piece = kitPieceFor(type);
        line(level, piece && !piece->from.empty() ? concat(head, " from=UI/Kit/", piece->from) : head);
        if (piece) return lines(level + 1, piece->lines, field.name);
        if (type.is(typeOf<SceneObject>())) return;
        // Only the outermost type can use parts of the window's frame, so nested ones are written
        // without it.
        const List<const Member*> fields = writeComponent(type, level + 1, DraftFrame::none);
        // The layout belongs to this object, so it has to come after the component's line and
        // before the first child.
        if (!fields.empty()) line(level + 1, "+ TableLayout perLine=2 gap=4,4");
        writeFields(type, fields, level + 1);
    }

    std::string text;
    List<const Type*> enclosingTypes;
};

} // namespace

// Takes a new writer each time, because the text builds up within it.
std::string draftTemplate(const Type& type, DraftFrame frame) { return DraftWriter().write(type, frame); }

} // namespace engine
