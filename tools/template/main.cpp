// Prints the first template of a class: dawnbrand-template UIShop > content/UILocal/Prefabs/UIShop.tree
#include "engine/scene/Component.h"
#include "engine/widgets/TemplateDraft.h"

#include <cstdio>

using namespace engine;

int main(int argumentCount, char** arguments) {
    // A wrong number of arguments is treated like an unknown class: both leave this null and end
    // with the usage and 2.
    const Type* type = argumentCount == 2 ? Type::find(arguments[1]) : nullptr;
    if (!type || !type->is(typeOf<Component>()) || !type->canCreate()) {
        std::fputs("Usage: dawnbrand-template CLASS\nThe class is a described component that isn't abstract.\n",
                   stderr);
        return 2;
    }
    const Type* window = Type::find("CUIWindow");
    const DraftFrame frame = window && type->is(*window) ? DraftFrame::window : DraftFrame::none;
    // `fputs` returns a negative number on failure, so a failed write ends the program with 1.
    return std::fputs(draftTemplate(*type, frame).c_str(), stdout) < 0;
}
