#pragma once
// What the bytes of each kind of asset are, as the packer stores them and the asset's class reads them.
//
// Nothing is wrapped: a file lies in the bundle as it is, stays mapped, and is stored once however many
// assets name it. An asset that needs other files names them in its JSON and gets them from
// AssetData::source->asset(name, kind), where a name without "bundle:" is that of the same bundle.
//
//   kind      name        bytes
//   texture   "Door.png"  the PNG or JPEG file
//             "Stage"     {"width": 1024, "height": 1024}, for a picture that cameras draw
//   sound     "Bell.ogg"  the OGG, WAV or FLAC file
//   file      "Any.json"  the file
//   template  "Popup"     JSON, see object/content.h
//   scene     "Lobby"     JSON, see object/content.h
//   clip      "Open"      JSON, see ui/clip_player.h
//   font      "KOR"       JSON, below
//   atlas     "Common"    JSON, below
//   mixer     "Master"    JSON, see audio/audio_mixer.h; "Master.mixer.json" in the content
//
// The edges of a texture that keep their size, if it has any, are the file "Door.png.json" of its bundle:
//   {"border": [left, bottom, right, top]}                     pixels
//
// A font names its files, of kind "file", and the face in each of them; without a bold file the regular one
// is emboldened:
//   {"file": "Sans-Regular.ttc", "face": 1, "boldFile": "Sans-Bold.ttc", "boldFace": 1}
//
// An atlas names its texture and its pictures: for each its place in pixels, rows from the top, and the edges
// that keep their size, in the order of a texture's. The pixel size is that of one pixel in UI units:
//   {"texture": "Common.atlas.png", "pixelSize": 0.5,
//    "pictures": [{"name": "btn_blue", "pixels": [x, y, width, height], "border": [24, 24, 24, 24]}]}
