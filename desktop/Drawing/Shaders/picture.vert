layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float onLayer;
layout(location = 4) in vec2 local;

uniform mat4 worldToClip;

out vec2 onPage;
flat out float layer;
out vec4 tint;
SHADE out vec2 shade;

#if EFFECT != NONE
out vec2 inWorld;
#endif

#if MASKS > 0
uniform vec3 maskSides[3 * MASKS];
out vec3 onMask[MASKS];
#endif

void main()
{
    gl_Position = vec4(position, 1) * worldToClip;
    onPage = uv;
    layer = onLayer;
    tint = vec4(color.rgb * color.a, color.a);
    shade = local;
#if EFFECT != NONE
    inWorld = position.xy;
#endif
#if MASKS > 0
    vec3 seen = gl_Position.xyw;
    for (int i = 0; i < MASKS; i++)
        onMask[i] = vec3(dot(maskSides[3 * i], seen), dot(maskSides[3 * i + 1], seen), dot(maskSides[3 * i + 2], seen));
#endif
}
