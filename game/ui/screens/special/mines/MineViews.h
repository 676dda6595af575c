#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class MineWorld;
class UIHeroIcon;

/// What the windows of the own mine and of the world's mines both show.
namespace MineViews {

/// By what is found in it.
std::string NameOf(const MineWorld& mine);
/// "01 : 02 : 05"; the hours go past 24.
std::string CountDownText(int seconds);
/// By the number at the end of the picture's name.
void ShowStone(Picture& stone, int number);
/// A tap on one opens the hero's details; another player's can only be looked at.
void ShowMiners(const List<Ref<UIHeroIcon>>& cells, const List<Ref<Hero>>& heroes, bool areOwn);

} // namespace MineViews
