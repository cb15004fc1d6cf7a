#version 330
// Pictures and letters alike: what the texture holds is scaled and shifted, which leaves pictures as they are
// and turns a letter's distances into its shape.
in vec3 place;
in vec4 tint;
in vec2 shade;

uniform sampler2DArray pages;

out vec4 color;

void main()
{
    color = clamp(texture(pages, place) * shade.x + shade.y, 0, 1) * tint;
}
