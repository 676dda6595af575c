#include "engine/app/App.h"

int main(int argumentCount, char** arguments) {
    return engine::runApp({.title = "Dawnbrand", .firstScene = "InitScene"}, argumentCount, arguments);
}
