/*
 * Registers PictureAlbum, whose default methods stand in the header.
 */
#include "lobby/PictureAlbum.h"

REGISTER_CLASS(PictureAlbum)
