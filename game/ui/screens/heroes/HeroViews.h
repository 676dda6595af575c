#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class Hero;
class Item;
namespace engine {
class Atlas;
}

/// What several hero screens draw or open in the same way.
namespace HeroViews {

/// A hero whom the player lacks, as the screens show it: at rank, level and star 1.
Ref<Hero> Preview(int heroID);

/// Another player's hero of whom a record has told no more than level, rank, stars, look and power. Its skills and gear
/// are unknown.
bool IsOutline(const Hero& hero);
/// The hero's own power, or what its record has told.
int ShownPower(Hero& hero);
/// "1200+300": all heroes' own power, and the bonus for their number in green.
std::string PowerOfAllText();

/// Keeps `picture` a copy of the template of that name in "HeroTexture", below `parent`. Nothing when there is none.
void ShowPicture(Ref<SceneObject>& picture, std::string_view name, SceneObject& parent);
/// The head of a hero or skin.
void ShowHead(Picture& icon, int heroID);
/// On a tiled sprite that is one star wide.
void ShowStarColumn(Sprite& column, const Hero& hero);
void ShowItem(const Item& item, Picture& icon, Sprite& frame);
/// "Power 1200", followed by the bonus in green when one is given.
std::string PowerText(int power, std::optional<int> bonus);
/// "3/10".
std::string Fraction(std::int64_t have, std::int64_t need);
/// Fills the bar and writes the fraction. A need of 0 is met.
void ShowProgress(Sprite& bar, Label& label, std::int64_t have, std::int64_t need);
/// The souls held against those for the next star. It says so when the hero has every star.
void ShowStarProgress(Sprite& bar, Label& label, const Hero& hero);
/// What fills the level's bar; 0 at the highest level, which leads nowhere.
int ExpToNextLevel(int level);
/// As `ShowProgress`, but it says so when there is no further level.
void ShowExperience(Sprite& bar, Label& label, int exp, int levelExp);
/// Writes the labels "Old" and "New" of a line.
void ShowGain(const SceneObject& line, int before, int after);
/// Writes a tip, and fits its child "Sprite" to it.
void SetTip(Label& tip, std::string_view text);

/// The atlas that a column of the hero's row names.
Ref<Atlas> AtlasOf(int heroID, std::string_view column);
void ShowSkillIcon(Sprite& icon, const Ref<Atlas>& atlas, int skillID);
/// What the hero is good at, a word or two each.
List<std::string> AbilityWords(int heroID);

/// A copy of the effect below `parent`, in front of `over` when that is given. Nothing when it is missing.
Ref<SceneObject> AddEffect(std::string_view path, SceneObject& parent, const Ref<Sprite>& over = nullptr);
/// Plays a clip of the object's player from its start, as a routine of `owner`. One that is missing counts as played.
void PlayClip(Component& owner, const Ref<SceneObject>& animated, std::string_view clip, const Action& onPlayed);
/// An action that runs `then` when it is called for the second time: for a reply and an animation, in either order.
Action AfterBoth(const Action& then);

/// Opens the hero's skins and wings, or tells when they open.
void OpenSkins(const Ref<Hero>& hero);

} // namespace HeroViews
