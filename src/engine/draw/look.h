#pragma once

#include <string>
#include <string_view>

#include "engine/draw/canvas.h"

// What is known of a thing that has no picture of its own. Everything may be left out.
struct SpriteHint {
  // Chooses the character: "武器", "丹药", "人物" … A person gets a seal, anything else a tile.
  std::string_view kind;
  // Colours the tile: a grade ("凡品" … "神品", or "1" … "9") or an element (金 木 水 火 土).
  std::string_view grade;
};

// Draws a sprite by its name: a shape of the list below, the picture assets/images/NAME.png, or
// else the name's seal or tile, so that nothing is ever blank. An empty name draws nothing.
//
// Shapes: panel, panel_chosen, frame (a panel's rims alone), button, button_main, button_danger,
// button_chosen, row, input, badge, divider, bar_back, bar, white, round, circle, ring, moon, glow,
// shade, arrow, close, check, 睁眼 and 闭眼 (an open and a closed eye).
void drawSprite(Canvas&, std::string_view name, const Rect&, const Paint& = {},
                const SpriteHint& = {});

// A person: the first character of the name on a coloured square. The colour follows from the name.
void drawSeal(Canvas&, std::string_view name, const Rect&, float opacity = 1);
// The same with a given colour.
void drawSeal(Canvas&, std::string_view name, const Rect&, const Colour&, float opacity = 1);
// An item, an art or a building: one telling character on a dark square.
void drawTile(Canvas&, std::string_view name, const Rect&, const SpriteHint& = {},
              float opacity = 1);
// The colour and the character of a person's seal.
Colour sealColour(std::string_view name);
std::string sealCharacter(std::string_view name);
// True for a name that ends like a thing's: "松纹木剑", "养气丹".
bool soundsLikeThing(std::string_view name);
// The character of a tile, and its colour.
std::string tileCharacter(std::string_view name, const SpriteHint& = {});
Colour tileColour(std::string_view name, const SpriteHint& = {});

enum class ButtonLook { Plain, Main, Danger, Chosen };

void drawPanel(Canvas&, const Rect&, bool chosen = false, float opacity = 1);
void drawButton(Canvas&, const Rect&, ButtonLook = ButtonLook::Plain, float opacity = 1);
// A bar filled to `part` (0..1).
// Up to `lost` it is pale: what was there a moment ago.
void drawBar(Canvas&, const Rect&, float part, const Colour&, bool fromRight = false,
             float lost = 0);

// A landscape behind the screen.
struct Scenery {
  int chapter = 0;  // 0: start screen; 1 to 3: story; 100: online world
  // 0 night, 0.25 morning, 0.5 noon, 0.75 evening.
  float dayPart = 0.25f;
  // 1: as on the start screen; 0: dark, for screens full of text.
  float light = 1;
};
// Hills and a moon over the whole visible screen; `seconds` moves them slowly. At 0 they stand
// still and are kept as one picture.
void drawBackground(Canvas&, const Scenery&, float seconds = 0);
