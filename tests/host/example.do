# ./play --show widgets --do tests/host/example.do --headless
# Each line: seconds of game time, a command, and its arguments. Widgets are named by their path from a top-level object, or only by their name.
0.2  read
0.5  press BatButton
1    drag Widgets/Panel/Bags 0 -300
1.5  type NameInput Anita Rao
2    back
2.1  set script.web_service down
2.2  picture wendrock-widgets.png
