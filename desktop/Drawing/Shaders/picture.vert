#version 330
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float layer;
layout(location = 4) in vec2 local;

uniform mat4 worldToClip;

out vec3 place;
out vec4 tint;
out vec2 shade;

void main()
{
    gl_Position = vec4(position, 1) * worldToClip;
    place = vec3(uv, layer);
    tint = vec4(color.rgb * color.a, color.a);
    shade = local;
}
