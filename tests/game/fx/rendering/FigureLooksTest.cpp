/*
 * Dresses models in material sets registered under the model's name, and checks what a figure
 * wears, both as material objects and as pixels on the screen. Copies of one model share a set, so
 * a flash or a colour meant for one copy must not show on another. Tests with a camera measure the
 * mean colour in the middle of the picture and use the undisturbed figure or the empty view as the
 * yardstick.
 */
#include "engine/render/Camera.h"
#include "engine/render/GraphicsQuality.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/SkinRenderer.h"
#include "game/fx/rendering/HitFlash.h"
#include "game/fx/rendering/Renderable.h"
#include "tests/support/EngineTest.h"

namespace {

class FigureLooks : public EngineTest {
protected:
    /// Sets a figure up as the factory and its controller do.
    static Ref<Renderable> dress(const Ref<SceneObject>& model, bool lowQuality = false) {
        const Ref<Renderable> figure = make<Renderable>();
        // The set is registered first, then the renderers are found and given their names, and
        // only then are the set's materials put on.
        Renderable::AddModelMaterial(model->name, model);
        figure->FindRenderers(model, false, false, lowQuality);
        figure->SetLiftTimeMaterials("");
        return figure;
    }
    static Ref<Renderable> knight(bool lowQuality = false) {
        return dress(instantiate("Model/Gloam_Knight"), lowQuality);
    }
    // Looks at the first renderer only, so comparisons made with it say nothing about a figure's
    // other renderers.
    static Ref<Material> worn(const Ref<Renderable>& figure) { return figure->renderers[0]->material(); }
    static Ref<HitFlash> flashOf(const Ref<Renderable>& figure, const Ref<Renderable>& wing = nullptr) {
        const Ref<HitFlash> flash = figure->renderers[0]->object().root()->add<HitFlash>();
        flash->Init(figure, nullptr, wing);
        return flash;
    }

    /// The mean colour of a patch in the middle of the screen.
    Color middle(std::string_view shotName) { return middleOf(screenshot(shotName)); }
    static Color middleOf(const Image& image) {
        Vec3 sum;
        // Samples a grid of 20 by 20, taking every second pixel: i % 20 picks the column and i /
        // 20 the row, from 20 pixels before the middle to 18 after it.
        for (int i = 0; i < 400; ++i) {
            const Color pixel = image.at(image.width / 2 - 20 + i % 20 * 2, image.height / 2 - 20 + i / 20 * 2);
            sum += Vec3{pixel.r, pixel.g, pixel.b} / 400;
        }
        return {sum.x, sum.y, sum.z};
    }
};

} // namespace

TEST_F(FigureLooks, SkinsOfOneNameGetNamesOfTheirOwn) {
    const Ref<SceneObject> model = SceneObject::create("Model");
    for (int i = 0; i < 3; ++i) SceneObject::create("Body", model)->add<SkinRenderer>();
    const Ref<Renderable> cheap = make<Renderable>();
    cheap->FindRenderers(instantiate(model), false, false, true);
    // Each further skin of the same name gets one more underscore in front, and low quality adds
    // the ending.
    EXPECT_THAT(cheap->liftTimeNames, ElementsAre("Body_ToLow", "_Body_ToLow", "__Body_ToLow"));
    EXPECT_THAT(dress(model)->liftTimeNames, ElementsAre("Body", "_Body", "__Body"));
}

TEST_F(FigureLooks, CopiesShareASetThatFollowsTheQuality) {
    // The material the model was built with, fetched before a figure is dressed. Changes of
    // quality must leave it alone, as ResetMaterials() goes back to it.
    const Ref<Material> built = instantiate("Model/Gloam_Knight")->getBelow<SkinRenderer>()->material();
    const Ref<Renderable> first = knight(), second = knight(), cheap = knight(true);
    EXPECT_EQ(worn(first), worn(second));

    // The level decides for the second figure, while the one dressed for low quality keeps the
    // simpler shader even at level 3.
    for (const int level : {0, 3}) {
        GraphicsQuality::level = level;
        Renderable::OnOptionModelChanged();
        EXPECT_EQ(worn(second)->shader()->name, level == 0 ? "Toon Shader/Toon Detail" : "Toon Shader/Outlined");
        EXPECT_EQ(worn(cheap)->shader()->name, "Toon Shader/Toon Detail");
        EXPECT_EQ(built->shader()->name, "Toon Shader/Outlined");
    }
    second->ResetMaterials();
    EXPECT_EQ(worn(second), built);
}

TEST_F(FigureLooks, AnotherShaderKeepsColourAndTexture) {
    Shader::define("Odd source=Flat _ColorMain=1,0,0,1 _MainTexture=white", "a test");
    const Ref<Material> dyed = Material::withShader("Custom/Dye"), odd = Material::withShader("Odd");
    dyed->setColor("_DyeColor", Color::green);
    // Odd declares _ColorMain and not _Color. Neither this blue nor its own red is carried over,
    // so the colour ends up white; the texture is carried over from _MainTexture.
    odd->setColor("_Color", Color::blue);
    odd->setTexture("_MainTexture", Texture::black());
    for (const Ref<Material>& material : {dyed, odd}) Renderable::ChangeShaderTo(Shader::named("Diffuse"), material);
    // A null shader leaves the material as it is.
    Renderable::ChangeShaderTo(nullptr, dyed);

    EXPECT_EQ(dyed->shader()->name, "Diffuse");
    EXPECT_EQ(dyed->color(), Color::green);
    EXPECT_EQ(odd->color(), Color::white);
    EXPECT_EQ(odd->texture(), Texture::black());
}

TEST_F(FigureLooks, WhatAFigureCarriesCanBeHidden) {
    const Ref<SceneObject> model = spawn("Model\n  Shield\n    + MeshRenderer shape=cube");
    const Ref<Renderable> figure = dress(model);
    for (const bool shown : {false, true}) {
        figure->EnablePersonalEffect(shown);
        EXPECT_EQ(model->getBelow<MeshRenderer>()->isEnabled(), shown);
    }
}

TEST_F(FigureLooks, ParticlesThatAreHeldBackStaySoWhenTheFigureComesIn) {
    const Ref<SceneObject> model = spawn("Model\n  Embers\n    + ParticleEmitter");
    const Ref<Renderable> figure = dress(model);
    frame();
    figure->EnablePersonalParticles(false);
    // Coming back must not start the emitter again; that is left to EnablePersonalParticles(true).
    model->setActive(false);
    model->setActive(true);
    EXPECT_FALSE(figure->particles[0]->emits);
    figure->EnablePersonalParticles(true);
    EXPECT_TRUE(figure->particles[0]->emits);
}

TEST_F(FigureLooks, AHitFigureReddensPalesAndIsNeverAFlatShape) {
    spawn("Eye at=0,1.1,4 turn=0,180,0\n  + Camera fieldOfView=40 clear=color background=#304050");
    const Ref<HitFlash> flash = flashOf(knight());
    const Image own = screenshot("HitFlash-own");
    // The knight's sign is bright on a dark breastplate.
    const auto contrast = [](const Image& image) {
        // The range starts inside out, so the first pixel sets both ends. A figure painted in one
        // flat colour would give 0.
        std::pair<float, float> range{1, 0};
        for (int x = -30; x < 30; ++x) {
            const float green = image.at(image.width / 2 + x, image.height / 2).g;
            range = {std::min(range.first, green), std::max(range.second, green)};
        }
        return range.second - range.first;
    };

    flash->Flash();
    const Image red = screenshot("HitFlash-red");
    EXPECT_GT(middleOf(red).r, middleOf(own).r + 0.15f);
    EXPECT_LT(middleOf(red).g, middleOf(own).g + 0.05f);
    EXPECT_GT(contrast(red), contrast(own) / 3);
    // After 0.14 seconds the red has given way to the pale phase, and after 0.28 the colour must
    // match the start exactly.
    runFor(0.14f);
    const Image pale = screenshot("HitFlash-pale");
    for (const auto channel : {&Color::r, &Color::g, &Color::b})
        EXPECT_GT(middleOf(pale).*channel, middleOf(own).*channel + 0.03f);
    EXPECT_GT(contrast(pale), contrast(own) / 2);
    runFor(0.14f);
    EXPECT_EQ(middle({}), middleOf(own));
}

TEST_F(FigureLooks, ACoveredFigureShowsThroughWhatIsNearerButNotThroughItself) {
    spawn("Eye at=0,1.1,4 turn=0,180,0\n  + Camera fieldOfView=40 clear=color background=#304050");
    const Ref<SkinRenderer> skin = knight()->renderers[0];
    const Color own = middle({});
    skin->coveredMaterial = Resources::load<Material>("Material/Covered");
    // Nothing stands in front yet, and the figure's own nearer parts must not count as cover.
    EXPECT_EQ(middle({}), own);

    spawn("Wall at=0,1,2\n  + MeshRenderer shape=cube material={shader=Unlit/Opaque _Color=#00ff00}");
    // The wall is unlit and fully green, so a lower green means that the figure behind it shows.
    EXPECT_LT(middle("Covered").g, 0.8f);
    skin->coveredMaterial = nullptr;
    EXPECT_GT(middle({}).g, 0.99f);
}

TEST_F(FigureLooks, AVioletFigureReddensToo) {
    spawn("Eye at=0,1,4 turn=0,180,0\n  + Camera fieldOfView=30 clear=color background=#304050");
    const Ref<HitFlash> flash = flashOf(dress(instantiate("Model/Gloam_Hexer")));
    const Color own = middle({});
    flash->Flash();
    const Color flashing = middle("HitFlash-violet");
    EXPECT_GT(flashing.r, own.r + 0.1f);
    // Violet is rich in blue already, so the flash has to bring out the red without lifting the
    // blue as well.
    EXPECT_LT(flashing.b, own.b + 0.05f);
}

TEST_F(FigureLooks, WhatIsWrittenToOneCopysMaterialsStaysWithThatCopy) {
    const Ref<Renderable> first = knight(), second = knight();
    first->renderers[0]->ownMaterial()->setColor("_OutlineColor", Color::red);
    EXPECT_NE(worn(second)->color("_OutlineColor"), Color::red);
    // Putting the set on again shows that the shared materials were not coloured either, and not
    // just that the second copy was spared.
    second->SetLiftTimeMaterials("");
    EXPECT_NE(worn(second)->color("_OutlineColor"), Color::red);
}

TEST_F(FigureLooks, AFlashCanBeCutShortAndLeavesOtherCopiesAlone) {
    const Ref<Renderable> hit = knight(), other = knight();
    const Ref<Material> own = worn(hit);
    const Ref<HitFlash> flash = flashOf(hit);
    EXPECT_FALSE(flash->ResetHitFlash());

    flash->Flash();
    EXPECT_NE(worn(hit), own);
    EXPECT_EQ(worn(other), own);
    EXPECT_TRUE(flash->ResetHitFlash());
    // Gives what is left of the flash time to run: it must not change the materials again after
    // the reset.
    runFor(0.2f);
    EXPECT_EQ(worn(hit), own);
}

TEST_F(FigureLooks, GemsAndGlassKeepTheirShadersInAFlash) {
    const Ref<SceneObject> model = SceneObject::create("Golem");
    // The empty third slot is there on purpose: both dressing and flashing have to get past a null
    // material.
    model->add<SkinRenderer>()->materials = {Material::withShader("FX/Diamond"),
                                             Material::withShader("Transparent/Downsample"), nullptr};
    const Ref<Renderable> figure = dress(model);
    flashOf(figure)->Flash();

    const List<Ref<Material>>& materials = figure->renderers[0]->materials;
    EXPECT_EQ(materials[0]->shader()->name, "FX/Diamond");
    // The gem is left as it was, while the glass keeps its shader but takes on a thin red.
    EXPECT_EQ(materials[0]->color(), Color::white);
    EXPECT_EQ(materials[1]->shader()->name, "Transparent/Downsample");
    EXPECT_EQ(materials[1]->color(), (Color{0.9f, 0.05f, 0.05f, 0.3f}));
}

TEST_F(FigureLooks, AWingedHeroStillFlashesAfterAChangeOfQuality) {
    const Ref<SceneObject> wings = SceneObject::create("Wings");
    wings->add<SkinRenderer>()->setMaterial(Material::withShader("Diffuse"));
    const Ref<Renderable> hero = knight(), wing = dress(wings);
    hero->renderers.append(wing->renderers);
    // The names are built anew for the longer list, so that the wing's renderers have theirs too.
    hero->liftTimeNames.clear();
    Renderable::SetRendererNames(hero->renderers, hero->liftTimeNames, false);
    const Ref<HitFlash> flash = flashOf(hero, wing);

    // The flash was set up before this change of materials, so it has to start from what the hero
    // wears when it is hit. The wing's own materials stay out of it.
    hero->ResetMaterials();
    hero->SetLiftTimeMaterials("", wing);
    const Ref<Material> body = worn(hero), feathers = worn(wing);
    flash->Flash();
    EXPECT_NE(worn(hero), body);
    EXPECT_EQ(worn(wing), feathers);
}

TEST_F(FigureLooks, ElitesDeathsAndLowHealthShow) {
    spawn("Eye at=0,2.2,6 turn=12,180,0\n  + Camera fieldOfView=35 clear=color background=#304050");
    const auto place = [](float x, const Ref<Material>& material) {
        const Ref<SceneObject> model = instantiate("Model/Gloam_Knight");
        model->setPosition({x, 0, 0});
        for (const Ref<SkinRenderer>& skin : model->allBelow<SkinRenderer>()) skin->setMaterial(material);
    };
    // A copy, because _Amount is written below and the loaded material should not change. The
    // placed figure wears this very object, so later writes reach it.
    const Ref<Material> dying = Resources::load<Material>("Material/dissolver")->copy();
    const Color empty = middle({});
    place(0, dying);
    EXPECT_NE(middle({}), empty);
    dying->setNumber("_Amount", 1);
    // At 1 the figure is gone entirely and the picture matches the empty view.
    EXPECT_EQ(middle({}), empty);
    dying->setNumber("_Amount", 0.45f);
    place(2, Resources::load<Material>("Material/Elite"));
    instantiate("Model/Gloam_Knight")->setPosition({-2, 0, 0});
    const Color calm = middle("Looks-elite-dying-plain");

    spawn("Warning at=0,2,5 scale=9,9,9\n  + MeshRenderer shape=quad material=Material/LowHealth");
    const Image warned = screenshot("Looks-low-health");
    // The quad lies across the view, but only its border may redden: the corner turns red while
    // the middle stays exactly as it was.
    EXPECT_GT(warned.at(5, 5).r, warned.at(5, 5).b + 0.2f);
    EXPECT_EQ(middle({}), calm);
}
