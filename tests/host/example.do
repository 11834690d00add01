# Seconds of game time, what, and on which widget: a path from a top-level object, or a bare name.
0.2  read
0.5  press Door/Knock
1    drag Door/List 0 -300
1.5  type Door/Name Anita Rao
2    back
2.2  picture door.png
